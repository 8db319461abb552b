import {addMailboxes, mailRow, pagesAsked, wheelTo} from '../mailboxes.ts';
import {expect, IN_THE_HAND, test} from '../web.ts';

test.use({seed: 'empty'});

const OVER_THE_LIST = 450;

test('reads mail beside the sidebar, each under its own row, until its mailbox is unbound', async ({
  openSignedIn,
  backend,
}) => {
  const {mails} = addMailboxes(backend, 60, 20);
  const page = await openSignedIn('/email');
  await expect(page.getByText('无邮件内容')).toBeVisible();
  await page.getByRole('button', {name: 'b@x.cn'}).click();
  await wheelTo(page, 'Mail 20', OVER_THE_LIST);
  await mailRow(page, 20).click();
  await expect(page.getByText('Text 20')).toBeVisible();
  await expect(page.getByLabel('未读')).toBeHidden();

  const slow = backend.hold(`GET /email/messages/${mails[20]!.id}`);
  backend.fail(`GET /email/messages/${mails[21]!.id}`);
  await mailRow(page, 21).click();
  await expect(page.getByText('邮件内容加载中...')).toBeVisible();
  await mailRow(page, 22).click();
  await expect(page.getByText('加载失败')).toBeVisible();
  slow.release();
  await wheelTo(page, '没有更多了', OVER_THE_LIST);
  await expect(page.getByText('收件箱 (60)')).toBeVisible();
  await expect(page.getByText('加载失败')).toBeVisible();

  await page.getByText('解绑邮箱').click();
  await page.getByRole('button', {name: '解绑', exact: true}).click();
  await expect(page.getByText('已绑定的邮箱 (1/5)')).toBeVisible();
  await expect(page.getByText('收件箱')).toBeHidden();

  await page.getByRole('button', {name: '添加邮箱'}).click();
  await page.getByRole('button', {name: '选择邮箱服务商'}).click();
  await page.getByRole('menuitem', {name: 'QQ 邮箱'}).click();
  await expect(page.getByRole('menu')).toBeHidden();
  await page.getByPlaceholder('请输入邮箱地址').fill('c@x.cn');
  await page.getByPlaceholder('请输入授权码').fill('abcdefgh');
  await page.keyboard.press('Escape');
  await expect(page.getByPlaceholder('请输入授权码')).toBeHidden();
  await page.getByRole('button', {name: '添加邮箱'}).click();
  await expect(page.getByPlaceholder('请输入邮箱地址')).toHaveValue('c@x.cn');
  await expect(page.getByPlaceholder('请输入授权码')).toHaveValue('abcdefgh');
  await page.getByPlaceholder('请输入授权码').press('Enter');
  await expect(page.getByText('邮箱已添加')).toBeVisible();
  await page.getByRole('button', {name: 'c@x.cn'}).click();
  await expect(page.getByText(/^RFQ: 120/)).toBeVisible();
});

test("a mail's links open beside the app, and none leads the app away", async ({openSignedIn, backend}) => {
  const {mails} = addMailboxes(backend, 3, 0);
  const elsewhere = '/robots.txt?elsewhere';
  mails[0]!.body_html = `<a target="_top" rel="opener" href="SITE">Offer</a> <a href="#end">Terms</a>
    <div style="height: 3000px"></div><p id="end">The end</p>`;
  const page = await openSignedIn('/email');
  const site = new URL(page.url()).origin + elsewhere;
  mails[0]!.body_html = mails[0]!.body_html.replace('SITE', site);
  await page.getByRole('button', {name: 'b@x.cn'}).click();
  await mailRow(page, 1).click();
  const body = page.frameLocator('iframe[title="邮件正文"]');
  const opened = page.waitForEvent('popup');
  await body.getByText('Offer').click();
  const other = await opened;
  await expect(other).toHaveURL(site);
  expect(await other.evaluate(() => [window.opener, document.referrer])).toEqual([null, '']);
  await other.close();
  await body.getByText('Terms').click();
  await expect(body.getByText('The end')).toBeInViewport();
  await expect(page).toHaveURL('/email');
  await page.getByText('潜客', {exact: true}).first().click();
  await expect(page).toHaveURL('/customer');
  // Safari keeps the place in a frame only while that has its size.
  const frame = page.locator('iframe[title="邮件正文"]');
  expect((await frame.boundingBox())?.height).toBeGreaterThan(300);
  // Nor does the keyboard find it, in browsers that do not know "inert".
  await expect(frame).toBeHidden();
  await page.getByText('邮件', {exact: true}).first().click();
  await expect(body.getByText('The end')).toBeInViewport();

  const {account_id} = mails[0]!;
  backend.state.mails.insert({account_id, subject: 'Mail 0', date: new Date().toISOString()});
  await page.getByRole('button', {name: '收件箱'}).click();
  await expect(mailRow(page, 0)).toBeVisible();
});

test('new mail leaves the row that is read under the pointer, and dots go that were read elsewhere', async ({
  openSignedIn,
  backend,
}) => {
  const {mails} = addMailboxes(backend, 60, 30);
  const page = await openSignedIn('/email');
  await page.getByRole('button', {name: 'b@x.cn'}).click();
  await wheelTo(page, 'Mail 30', OVER_THE_LIST);
  const unread = mailRow(page, 30);
  await expect(unread.getByLabel('未读')).toBeVisible();
  await unread.scrollIntoViewIfNeeded();
  const before = await unread.boundingBox();
  const heading = page.getByRole('heading', {name: /^收件箱 \(/});
  const held = parseInt((await heading.textContent())!.split('(')[1]!, 10);
  const {account_id} = mails[0]!;
  for (const subject of ['New 1', 'New 2', 'New 3'])
    backend.state.mails.insert({account_id, subject, date: new Date().toISOString()});
  mails[29]!.is_seen = true;
  await page.getByRole('button', {name: '收件箱'}).click();
  await expect(unread.getByLabel('未读')).toBeHidden();
  await expect(heading).toHaveText(`收件箱 (${held + 3}+)`);
  expect(await unread.boundingBox()).toEqual(before);
  await page.mouse.move(OVER_THE_LIST, 400);
  await page.mouse.wheel(0, -50_000);
  await expect(page.getByText('New 3')).toBeVisible();
});

test('reads on by a page for each visit to the end, and asks once for each move while that fails', async ({
  openSignedIn,
  backend,
}) => {
  addMailboxes(backend, 900, 0);
  const page = await openSignedIn('/email');
  await page.getByRole('button', {name: 'b@x.cn'}).click();
  await wheelTo(page, 'Mail 60', OVER_THE_LIST);
  await page.mouse.wheel(0, -50_000);
  await expect(mailRow(page, 1)).toBeVisible();
  backend.clearRequests();
  await page.mouse.wheel(0, 50_000);
  await page.waitForTimeout(1500);
  expect(pagesAsked(backend).length).toBeLessThan(3);

  const failing = backend.fail('GET /email/messages');
  backend.clearRequests();
  for (let turn = 0; turn < 20; turn += 1) {
    await page.mouse.wheel(0, 300);
    await page.waitForTimeout(30);
  }
  expect(pagesAsked(backend).length).toBeLessThan(3);
  failing.remove();
  backend.clearRequests();
  await expect(async () => {
    await page.mouse.wheel(0, -200);
    await page.mouse.wheel(0, 2000);
    expect(pagesAsked(backend)).not.toEqual([]);
  }).toPass();
});

test.describe('in a narrow window', () => {
  test.use(IN_THE_HAND);

  test('a mail opens over its list, and back leads to it', async ({openSignedIn, backend}) => {
    const {mails} = addMailboxes(backend, 4, 0);
    const longSubject = 'Quotation for butterfly valves '.repeat(4).trim();
    mails[3]!.subject = longSubject;
    const page = await openSignedIn('/file');
    await expect(page.getByRole('tab')).toHaveText(['对话', '邮件', '文件', '潜客', /我的$/]);
    await page.getByRole('tab', {name: '邮件'}).click();
    await expect(page).toHaveURL('/email');
    await page.getByRole('button', {name: '切换邮箱'}).click();
    await page.getByRole('menuitem', {name: 'b@x.cn'}).click();
    await mailRow(page, 2).click();
    await expect(page.getByText('Text 2')).toBeVisible();
    const covered = page.getByRole('button', {name: 'Mail 3', includeHidden: true});
    await covered.focus();
    await expect(covered).not.toBeFocused();
    await page.getByRole('button', {name: '返回'}).click();
    await expect(page.getByText('没有更多邮件了')).toBeVisible();
    await page.getByText(longSubject).click();
    const title = page.getByRole('heading', {name: longSubject});
    await expect.poll(async () => (await title.boundingBox())?.height).toBeLessThan(30);
    await page.getByRole('button', {name: '返回'}).click();

    await page.getByRole('tab', {name: '文件'}).click();
    const folders = backend.hold('GET /email/:id/folders');
    await page.getByRole('tab', {name: '邮件'}).click();
    await mailRow(page, 1).click();
    await expect(page.getByText('Text 1')).toBeVisible();
    const answer = page.waitForResponse(/\/email\/\d+\/folders/);
    folders.release();
    await answer;
    await expect(page.getByText('Text 1')).toBeVisible();

    await page.getByRole('button', {name: '返回'}).click();
    backend.reply('GET /email/messages/:id', {json: {error: '授权码已失效'}});
    await mailRow(page, 2).click();
    await page.getByRole('button', {name: '管理邮箱'}).click();
    await page.getByRole('button', {name: '解绑 b@x.cn'}).click();
    await page.getByRole('alertdialog').getByRole('button', {name: '解绑'}).click();
    await page.getByRole('alertdialog').getByRole('button', {name: '确定'}).click();
    await page.getByRole('button', {name: '返回'}).click();
    await expect(page.getByRole('button', {name: '选择邮箱'})).toBeVisible();
  });
});

test.describe('in a low window', () => {
  test.use({viewport: {width: 844, height: 330}});

  test('a mail moves as a whole, in its own colours, beside every mailbox', async ({
    openSignedIn,
    backend,
  }) => {
    const {mails} = addMailboxes(backend, 1, 0);
    Object.assign(mails[0]!, {
      body_html: `<style>html, body {height: 100%; overflow: hidden}</style><body bgcolor="#003366" text="#ffffff">
        <p>First line</p>${'<p>…</p>'.repeat(30)}<p>Last line</p>`,
      attachments: [{filename: 'drawing.pdf', content_type: 'application/pdf', content: Buffer.alloc(9)}],
    });
    const page = await openSignedIn('/email');
    await page.getByRole('button', {name: 'b@x.cn'}).click();
    await expect(page.getByRole('button', {name: '已发送'})).toBeInViewport({ratio: 1});
    await mailRow(page, 1).click();
    const body = page.frameLocator('iframe[title="邮件正文"]');
    await expect(body.getByText('First line')).toBeInViewport();
    await expect(body.getByText('First line')).toHaveCSS('color', 'rgb(255, 255, 255)');
    await page.mouse.move(700, 300);
    await expect(async () => {
      await page.mouse.wheel(0, 300);
      await expect(page.getByText('drawing.pdf')).toBeInViewport({timeout: 100});
    }).toPass();
    await expect(body.getByText('Last line')).toBeInViewport();
    await expect(page.getByText('li@x.cn')).not.toBeInViewport();
  });
});

test.describe('switched off', () => {
  test.use({settings: {EXPO_PUBLIC_EMAIL_ENABLED: 'false'}});

  test('mail asks for nothing, and its address leads to the chat', async ({openSignedIn, backend}) => {
    const page = await openSignedIn('/email');
    await expect(page).toHaveURL('/chat');
    await expect(page.getByText('加载中...')).toHaveCount(0);
    expect(backend.requestsTo(({path}) => path.startsWith('/email'))).toEqual([]);
  });
});
