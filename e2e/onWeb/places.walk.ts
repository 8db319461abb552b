import type {Locator, Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {addMailboxes} from '../mailboxes.ts';
import {ask, button, questionField, tab} from '../steps.ts';
import {expect, IN_THE_HAND, NARROW, test, WIDE} from '../web.ts';

test.use({seed: 'empty'});

const NUMBERS = Array.from({length: 90}, (_, at) => at + 1);

/** 90 of everything, number 1 on top. */
function fillLists(backend: BackendControls) {
  const {state} = backend;
  const {user_id} = state.demoUser;
  const timeOf = (number: number) =>
    new Date(Date.UTC(2026, 0, 5) - number * 60_000).toISOString().slice(0, -1);
  for (const number of NUMBERS) {
    const times = {
      created_at: timeOf(number),
      updated_at: timeOf(number),
      last_message_created_at: timeOf(number),
    };
    const {id: chat_id} = state.chats.insert({user_id, name: `Chat ${number}`, ...times});
    state.messages.insert({chat_id, message: `Question ${number}`});
    state.files.insert({
      user_id,
      chat_id,
      key: `u/${chat_id}/${number}.md`,
      meta: {file_name: `File ${number}.md`},
      ...times,
    });
  }
  addMailboxes(backend, 90, 0);
  const companies = NUMBERS.map(id => ({
    id,
    user_id,
    display_name: `Firm ${id}`,
    is_read: true,
    created_at: timeOf(id),
  }));
  backend.reply('GET /prospect/companies', {json: {data: companies, total: companies.length}});
  backend.reply('GET /prospect/companies/:id', ({path}) => ({
    json: {data: companies.find(({id}) => id === Number(path.split('/')[3]))},
  }));
  backend.reply('GET /storage/v1/object/authenticated/*', ({path}) => ({
    text: `Text of ${path.split('/').at(-1)}`,
  }));
}

const named = (page: Page, text: string) =>
  page.getByText(text, {exact: true}).filter({visible: true}).first();

/** Turns the wheel over a list until the row of that number is under the pointer. Gives its height on the page. */
async function scrollTo(page: Page, text: string, x: number) {
  const wanted = parseInt(text.replace(/\D+/, ''), 10);
  await page.mouse.move(x, 450);
  await expect(async () => {
    const under = await page.evaluate(left => {
      const row = document.elementFromPoint(left, 450)?.closest('[data-row]');
      return Number(/(?:Chat|File|Firm|Mail) (\d+)/.exec(row?.textContent ?? '')?.[1] ?? 0);
    }, x);
    // None is drawn there yet.
    if (under > 0 && under !== wanted)
      await page.mouse.wheel(0, Math.sign(wanted - under) * (Math.abs(wanted - under) > 9 ? 300 : 40));
    expect(under).toBe(wanted);
  }).toPass({intervals: [40]});
  // A list notes its place at rest.
  await page.waitForTimeout(200);
  return (await named(page, text).boundingBox())!.y;
}

const expectAt = (row: Locator, y: number) =>
  expect.poll(async () => Math.abs(((await row.boundingBox()) ?? {y: -999}).y - y)).toBeLessThan(3);

test('beside the sidebar every area is found as it was left', async ({backend, openSignedIn}) => {
  fillLists(backend);
  const page = await openSignedIn('/chat');
  const chat = named(page, 'Chat 60');
  const chatAt = await scrollTo(page, 'Chat 60', 200);
  await chat.click();
  await expect(named(page, 'Question 60')).toBeVisible();

  await button(page, '文件').click();
  const file = named(page, 'File 60.md');
  const fileAt = await scrollTo(page, 'File 60.md', 200);
  await file.click();
  await expect(named(page, 'Text of 60.md')).toBeVisible();

  await button(page, '潜客').click();
  await page.getByRole('button', {name: '排序：匹配度高到低'}).click();
  await page.getByRole('radio', {name: '发现时间从新到旧'}).click();
  const firm = named(page, 'Firm 60');
  await scrollTo(page, 'Firm 60', 700);
  await firm.click();
  await named(page, '详情信息').click();
  const panel = page.getByRole('complementary', {name: '潜客详情'});
  await expect(panel.getByText('Firm 60').first()).toBeVisible();

  await button(page, '邮件').click();
  await button(page, 'b@x.cn').click();
  const mail = named(page, 'Mail 40');
  const mailAt = await scrollTo(page, 'Mail 40', 450);
  await mail.click();
  await expect(named(page, 'Text 40')).toBeVisible();

  await button(page, '对话').click();
  await expectAt(chat, chatAt);
  await expect(named(page, 'Question 60')).toBeVisible();
  await page.reload();
  await expect(named(page, 'Question 60')).toBeVisible();
  await expectAt(chat, chatAt);
  await page.goBack();
  await expect(named(page, 'Text 40')).toBeVisible();
  await expectAt(mail, mailAt);
  await button(page, '潜客').click();
  await expect(panel.getByText('Firm 60').first()).toBeVisible();
  await expect(page.getByRole('button', {name: '排序：发现时间从新到旧'})).toBeVisible();
  await page.goBack();
  await page.goBack();
  await page.goBack();
  await expect(panel.getByText('Firm 60').first()).toBeVisible();
  await page.goBack();
  await expect(panel).toBeHidden();
  await expect(firm).toBeInViewport();
  await page.goBack();
  await expect(named(page, 'Text of 60.md')).toBeVisible();
  await expectAt(file, fileAt);
});

test.describe('in the hand', () => {
  test.use(IN_THE_HAND);
  test('what is opened is a step, and every list is found as it was left', async ({
    backend,
    openSignedIn,
  }) => {
    fillLists(backend);
    const page = await openSignedIn('/chat');
    await button(page, '返回').click();
    const chat = named(page, 'Chat 60');
    const chatAt = await scrollTo(page, 'Chat 60', 200);
    await chat.click();
    await expect(named(page, 'Question 60')).toBeVisible();
    await page.reload();
    await expect(named(page, 'Question 60')).toBeVisible();
    await page.goBack();
    await expectAt(chat, chatAt);
    await page.goForward();
    await expect(named(page, 'Question 60')).toBeVisible();
    await button(page, '返回').click();
    await expectAt(chat, chatAt);

    await tab(page, '潜客').click();
    const firm = named(page, 'Firm 60');
    const firmAt = await scrollTo(page, 'Firm 60', 200);
    await tab(page, '对话').click();
    await expectAt(chat, chatAt);
    await tab(page, '潜客').click();
    await expectAt(firm, firmAt);

    const filter = button(page, '暂不跟进');
    await filter.click();
    await page.reload();
    await expect(filter).toHaveAttribute('aria-pressed', 'true');
    await expect(filter).toBeInViewport({ratio: 1});
  });
});

test('Back leads from a mail to its list, in a window that has become narrow since', async ({
  backend,
  openSignedIn,
  page,
}) => {
  fillLists(backend);
  await openSignedIn('/email');
  await button(page, 'b@x.cn').click();
  await named(page, 'Mail 3').click();
  await expect(named(page, 'Text 3')).toBeVisible();
  await page.setViewportSize(NARROW);
  await expect(named(page, 'Text 3')).toBeVisible();
  await page.goBack();
  await expect(named(page, 'Mail 3')).toBeVisible();
  await expect(tab(page, '邮件')).toBeVisible();
});

test('what is opened in a wide window stays in view in a narrow one, over its list', async ({
  backend,
  openSignedIn,
  page,
}) => {
  fillLists(backend);
  await page.setViewportSize(NARROW);
  await openSignedIn('/chat');
  await button(page, '返回').click();
  const mailbox = () => button(page, 'b@x.cn').click();
  const details = () => named(page, '详情信息').click();
  for (const {area, row, text, before, after} of [
    {area: '对话', row: 'Chat 3', text: 'Question 3'},
    {area: '文件', row: 'File 3.md', text: 'Text of 3.md'},
    {area: '邮件', row: 'Mail 3', text: 'Text 3', before: mailbox},
    {area: '潜客', row: 'Firm 3', text: '公司概况', after: details},
  ]) {
    await tab(page, area).click();
    await page.setViewportSize(WIDE);
    await before?.();
    await named(page, row).click();
    await after?.();
    await expect(named(page, text)).toBeVisible();
    await page.setViewportSize(NARROW);
    await expect(tab(page, area)).toBeHidden();
    await expect(named(page, text)).toBeVisible();
    await page.goBack();
    await expect(tab(page, area)).toBeVisible();
    await expect(named(page, row)).toBeVisible();
  }
});

test('a link leads on behind the sign-in, and what it asks for opens once', async ({page}) => {
  await page.goto('/customer/?modal=credit');
  await expect(page).toHaveURL(/\/login/);
  await page.getByRole('checkbox').click();
  const field = page.getByPlaceholder('请输入手机号');
  await field.fill('13800138000');
  await field.press('Enter');
  await page.getByLabel('验证码').fill('123456');
  await expect(page).toHaveURL('/customer');
  const centre = page.getByText('连续包月').first();
  await expect(centre).toBeVisible();
  await page.reload();
  await expect(page.getByLabel('潜客列表')).toBeVisible();
  await expect(centre).toBeHidden();
});

test('a tab from before a new version loads that one when it needs a page, at its place', async ({
  backend,
  openSignedIn,
}) => {
  fillLists(backend);
  const page = await openSignedIn('/chat');
  await named(page, 'Chat 3').click();
  await expect(named(page, 'Question 3')).toBeVisible();

  // Its scripts are gone, and the site starts with another.
  const ownPage = await (await page.request.get('/')).text();
  let isDeployed = false;
  await page.route('**/_expo/**', route => (isDeployed ? route.abort() : route.continue()));
  await page.route(
    url => url.pathname === '/' && isDeployed,
    route => route.fulfill({contentType: 'text/html', body: ownPage.replace(/index-\w+\.js/, 'index-0.js')}),
  );
  isDeployed = true;
  page.on('request', request => {
    if (request.isNavigationRequest()) isDeployed = false;
  });
  await button(page, '邮件').click();
  await expect(button(page, 'b@x.cn')).toBeVisible();
  await expect(named(page, '无邮件内容')).toBeVisible();
  await page.goBack();
  await expect(named(page, 'Question 3')).toBeVisible();
});

test('a reload finds the chat with its answer going on', async ({backend, openSignedIn}) => {
  const pieces = Array.from({length: 40}, (_, at) => `${at}阀`);
  backend.scriptAnswer('any', {steps: pieces.flatMap(v => [{event: {type: 'f', v}}, {pause: 100}])});
  const page = await openSignedIn('/chat');
  await ask(page, '阀门');
  await expect(page.getByText('0阀1阀')).toBeVisible();
  await page.reload();
  await expect(page.getByText('0阀1阀')).toBeVisible();
  await expect(page.getByText(pieces.join(''), {exact: true})).toBeVisible();
});

test('the keys scroll a chat from wherever the focus is, but for a field', async ({
  backend,
  openSignedIn,
}) => {
  const {state} = backend;
  const {id: chat_id} = state.chats.insert({user_id: state.demoUser.user_id, name: 'Long'});
  for (const number of NUMBERS) state.messages.insert({chat_id, message: `Question ${number}`});
  const page = await openSignedIn('/chat');
  await named(page, 'Long').click();
  const last = named(page, 'Question 90');
  await expect(last).toBeInViewport();
  await page.keyboard.press('PageUp');
  await expect(last).not.toBeInViewport();
  await page.keyboard.press('End');
  await expect(last).toBeInViewport();
  await questionField(page).press('PageUp');
  await page.waitForTimeout(300);
  await expect(last).toBeInViewport();
});
