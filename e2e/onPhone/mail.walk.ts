import {readFile} from 'node:fs/promises';
import type {Page} from '@playwright/test';
import {RECEIVED} from '../../backend/demo/letters.ts';
import {addMailboxes, mailRow, pagesAsked, wheelTo} from '../mailboxes.ts';
import {expect, signIn, test} from '../phone.ts';
import {openTab} from '../steps.ts';

test.use({seed: 'empty'});

async function openMail(page: Page) {
  await signIn(page);
  await openTab(page, '邮件');
}

async function chooseMailbox(page: Page, address: string) {
  await page.getByRole('button', {name: '切换邮箱'}).click();
  await page.getByRole('menuitem', {name: address}).click();
  await expect(page.getByRole('menu')).toBeHidden();
}

test('pages through a mailbox past a failure, reads a late mail, and changes folder and mailbox', async ({
  page,
  backend,
}) => {
  const {a, b, mails} = addMailboxes(backend, 40, 38);
  await openMail(page);
  expect(pagesAsked(backend)).toEqual([]);
  await chooseMailbox(page, 'b@x.cn');
  await expect(mailRow(page, 1)).toBeVisible();
  expect(pagesAsked(backend)).toEqual([
    {account_id: b, folder: 'INBOX', offset: '0', limit: '15', flags: 'true'},
  ]);
  await expect(page.getByText('Hidden')).toBeHidden();

  backend.fail('GET /email/messages', {times: 1});
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 2000);
  await expect.poll(() => pagesAsked(backend).length).toBe(2);
  await page.waitForTimeout(500);
  expect(pagesAsked(backend)).toHaveLength(2);
  await page.mouse.wheel(0, -20);
  await expect.poll(() => pagesAsked(backend).length).toBe(3);
  await wheelTo(page, '没有更多邮件了', 200);
  expect(pagesAsked(backend).map(({offset}) => offset)).toEqual(['0', '14', '14', '28']);

  await wheelTo(page, 'Mail 38', 200);
  await expect(mailRow(page, 38).getByLabel('未读')).toBeVisible();
  // Pressed while the list still moves: its last scroll event comes when the mail has covered it.
  await mailRow(page, 38).evaluate(async (row: HTMLElement) => {
    row.scrollIntoView({block: 'end'});
    await new Promise(requestAnimationFrame);
    row.click();
    await new Promise(afterLastEvent => setTimeout(afterLastEvent, 300));
  });
  await expect(page.getByText('Text 38')).toBeVisible();
  await page.getByRole('button', {name: '返回'}).click();
  await expect(mailRow(page, 40)).toBeVisible();
  await expect(mailRow(page, 38)).toBeInViewport();
  await expect(page.getByLabel('未读')).toBeHidden();
  expect(backend.requestsTo(`POST /email/messages/${mails[37]!.id}/read`)).toHaveLength(1);

  await page.getByRole('button', {name: '已发送'}).click();
  await expect.poll(() => pagesAsked(backend).at(-1)?.folder).toBe('&XfJT0ZAB-');
  await chooseMailbox(page, 'a@x.cn');
  await expect
    .poll(() => pagesAsked(backend).filter(query => query.account_id === a))
    .toMatchObject([{folder: 'INBOX'}]);
});

test('tells why a mailbox gives nothing, and leads to where its code can be changed', async ({
  page,
  backend,
}) => {
  const {mails} = addMailboxes(backend, 3, 1);
  const address = `https://mail.example/help?${'login_required_for_external_clients&'.repeat(2)}`;
  const refused = {json: {error: `授权码已失效 ${address}`}};
  const folders = backend.reply('GET /email/:id/folders', refused);
  await openMail(page);
  await chooseMailbox(page, 'b@x.cn');
  await expect(page.getByRole('alert').getByText('授权码已失效')).toBeVisible();
  await expect(page.getByRole('button', {name: '管理邮箱'})).toBeInViewport({ratio: 1});
  folders.remove();
  await page.getByRole('button', {name: '重试'}).click();
  await expect(page.getByText('授权码已失效')).toBeHidden();

  const mail = backend.reply(`GET /email/messages/${mails[0]!.id}`, refused);
  await mailRow(page, 1).click();
  await expect(page.getByText('授权码已失效').last()).toBeVisible();
  expect(backend.requestsTo('POST /email/messages/*')).toEqual([]);
  await page.getByRole('button', {name: '管理邮箱'}).last().click();
  await expect(page.getByText('已添加的邮箱 (2/5)')).toBeVisible();
  mail.remove();

  await page.getByRole('button', {name: '解绑 b@x.cn'}).click();
  await page.getByRole('alertdialog').getByRole('button', {name: '解绑'}).click();
  await page.getByRole('alertdialog').getByRole('button', {name: '确定'}).click();
  await page.getByRole('button', {name: '返回'}).last().click();
  await expect(page.getByRole('button', {name: '选择邮箱'})).toBeVisible();
});

test('shows a hostile mail without obeying it, and saves its attachment', async ({page, backend}) => {
  const [mail] = addMailboxes(backend, 1, 0).mails;
  const bytes = Buffer.alloc(1536, 7);
  Object.assign(mail!, {
    body_html: `<p>报价</p>${RECEIVED.find(({subject}) => subject.startsWith('URGENT'))!.body_html}`,
    attachments: ['a.txt', '50%.pdf'].map(filename => ({
      filename,
      content_type: 'application/octet-stream',
      content: bytes,
    })),
  });
  await openMail(page);
  await chooseMailbox(page, 'b@x.cn');
  await mailRow(page, 1).click();
  await expect(page.getByText('li@x.cn', {exact: true})).toBeVisible();
  const body = page.getByTitle('邮件正文').contentFrame();
  await expect(body.getByText('报价')).toBeVisible();
  await body.getByRole('button', {name: 'Confirm'}).click();
  // The one thing that its reader may do: open the link, beside the app.
  const [opened] = await Promise.all([page.waitForEvent('popup'), body.getByText('Keep my mailbox').click()]);
  await opened.close();

  let loads = 0;
  page.on('framenavigated', frame => frame.url() === 'about:srcdoc' && loads++);
  const card = page.getByRole('button', {name: '50%.pdf PDF 1.5 KB'});
  backend.fail('GET /email/messages/:id/attachment/1', {status: 404, times: 1});
  await card.click();
  await expect(page.getByText('下载失败')).toBeVisible();
  const [download] = await Promise.all([page.waitForEvent('download'), card.click()]);
  await expect(page.getByText('下载成功')).toBeVisible();
  expect([download.suggestedFilename(), await readFile(await download.path())]).toEqual(['50%.pdf', bytes]);

  const {headers, query} = backend.requestsTo('GET /email/messages/:id/attachment/1')[1]!;
  expect(query).toEqual({disposition: 'attachment'});
  expect(Object.keys(headers).filter(name => /^(x-|authorization)/.test(name))).toEqual(['authorization']);
  const followed = backend.requestsTo('/inbox-files/*').map(({path}) => path);
  expect([loads, followed]).toEqual([0, ['/inbox-files/link']]);
});

test('adds and removes mailboxes, and tells nobody the code', async ({page, backend}) => {
  addMailboxes(backend, 0, 0);
  const logged: string[] = [];
  page.on('console', line => logged.push(line.text()));
  const alert = page.getByRole('alertdialog');
  const expectAlert = async (text: string, button = '确定') => {
    await expect(alert).toContainText(text);
    await alert.getByRole('button', {name: button}).click();
  };
  await openMail(page);
  await page.getByRole('button', {name: '更多', exact: true}).click();
  await page.getByText('管理邮箱').click();
  await expect(page.getByText('已添加的邮箱 (2/5)')).toBeVisible();

  await page.getByRole('button', {name: '添加邮箱'}).click();
  const add = page.getByRole('button', {name: '添加', exact: true});
  await page.getByPlaceholder('请输入邮箱地址').fill('c@x');
  await expect(page.getByText('请输入正确的邮箱格式')).toBeVisible();
  await add.click();
  await expectAlert('请填写所有必填项');
  await page.getByText('请选择邮箱类型').click();
  await page.getByText('QQ 邮箱').click();
  await page.getByPlaceholder('请输入邮箱地址').fill('c@x.cn');
  await page.getByPlaceholder('请输入授权码').fill('zq7');
  await add.click();
  await expectAlert('添加失败: 授权码错误');

  backend.fail('GET /email-account', {times: 1});
  await page.getByPlaceholder('请输入授权码').fill('zq7zq7');
  await add.click();
  await expectAlert('邮箱已添加');
  await expect(page.getByText('(3/5)')).toBeVisible();
  expect(backend.requestsTo('POST /email-account')[1]?.body).toEqual({
    email_provider_id: 4,
    email: 'c@x.cn',
    imap_username: 'c@x.cn',
    imap_secret: 'zq7zq7',
  });
  expect(logged.join() + (await page.evaluate(() => JSON.stringify(localStorage)))).not.toContain('zq7');

  const {user_id} = backend.state.demoUser;
  for (const name of 'def') backend.state.mailAccounts.insert({user_id, email: `${name}@x.cn`});
  await page.getByRole('button', {name: '解绑 a@x.cn'}).click();
  await expectAlert('确定要解绑邮箱 “a@x.cn” 吗？邮箱及其中的邮件不受影响', '解绑');
  await expectAlert('邮箱已解绑');
  await page.getByRole('button', {name: '添加邮箱'}).click();
  await expectAlert('最多只能绑定 5 个邮箱账号', '知道了');
});
