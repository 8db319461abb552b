import type {Page} from '@playwright/test';
import {test as desktopTest} from '../desktop.ts';
import {expect as expectAtOnce, test} from '../phone.ts';
import {button, openTab, shown} from '../steps.ts';
import {ANNA, BOB} from './ground.ts';
import {layInbox, type StandIn} from './standIn.ts';
import {
  PATIENCE,
  bubble,
  customerFact,
  inquirerRow,
  openInquirer,
  pullDown,
  reply,
  scrollToOldest,
} from './steps.ts';

const expect = expectAtOnce.configure({timeout: 15_000 + PATIENCE.timeout});
const SHEET = '请在下方国际站完成登录';
const SLOW = {id: 4000, list: 7000, open: 11_000, card: 7000, older: 5000, messagesAtOnce: 20};

test.use({seed: 'empty'});
desktopTest.use({seed: 'empty'});

/** Fails as soon as the app claims something that it cannot know yet. */
async function staysSilent(page: Page, ...claims: string[]) {
  for (const claim of claims) await expectAtOnce(shown(page, claim)).toHaveCount(0);
}

test('on a slow page nothing is denied, and all of it comes', async ({page, openSignedIn}) => {
  test.slow();
  const inbox = await layInbox(page, {options: SLOW});
  await openSignedIn();
  await openTab(page, '阿里TM');
  await expect(button(page, '正在连接国际站')).toBeVisible();
  await page.waitForTimeout(3000);
  await staysSilent(page, SHEET, '暂无询盘人数据', '未登录国际站，登录后可查看询盘人');

  await inquirerRow(page, 'Anna').click({timeout: 20_000});
  await expect(shown(page, '加载消息中...')).toBeVisible();
  await expect(shown(page, '国际站响应较慢，最新消息到达后会自动显示')).toBeVisible();
  await staysSilent(page, '暂无消息记录', '没有更多数据了');
  await reply(page, 'at once');
  await expect(bubble(page, 'Anna 45')).toBeAttached();
  await expect.poll(inbox.log).toEqual([{cid: ANNA, text: 'at once'}]);

  await scrollToOldest(page);
  await pullDown(page);
  await page.waitForTimeout(3000);
  await staysSilent(page, '没有更多数据了');
  await expect(bubble(page, 'Anna 24')).toBeAttached();

  await inbox.set({card: 7000, open: 0});
  await button(page, '返回').click();
  await openInquirer(page, 'Bob');
  await button(page, 'Bob 客户信息').click();
  await expect(customerFact(page, '邮箱')).toHaveText('邮箱…');
  await expect(customerFact(page, '邮箱')).toHaveText('邮箱b@bolt.de');
  await expect(customerFact(page, '登录天数')).toHaveText('登录天数18');
});

test('further buyers are waited for, also by a search', async ({page, openSignedIn}) => {
  await layInbox(page, {rows: 95, options: {fetch: 4000, rowsAtOnce: 30}});
  await openSignedIn();
  await openTab(page, '阿里TM');
  await expect(inquirerRow(page, 'Anna')).toBeVisible();
  const isThere = async (name: string) => {
    await page.getByTestId('inquirer-list').evaluate(list => (list.scrollTop = list.scrollHeight));
    await staysSilent(page, '没有更多会话了');
    await expectAtOnce(inquirerRow(page, name)).toBeInViewport({timeout: 500});
  };
  await expect(() => isThere('Buyer 30')).toPass();
  await page.waitForTimeout(3000);
  await staysSilent(page, '没有更多会话了');
  await expect(() => isThere('Buyer 40')).toPass();

  await button(page, '搜索').click();
  await page.keyboard.type('Buyer 80');
  await expect(inquirerRow(page, 'Buyer 80')).toBeVisible();
  await page.keyboard.type('x');
  await expect(shown(page, '未找到匹配的询盘人')).toBeVisible();
});

test('a reload of the page costs no more than its own time, and a sign-in that ends with it is named', async ({
  page,
  openSignedIn,
}) => {
  const inbox = await layInbox(page, {options: {open: 3000}});
  await openSignedIn();
  await openTab(page, '阿里TM');
  await inquirerRow(page, 'Anna').click();
  await reload(inbox);
  await reply(page, 'price 5');
  await expectAtOnce(bubble(page, 'Anna 45')).toBeAttached({timeout: PATIENCE.timeout - 3000});
  await expect.poll(inbox.log).toEqual([{cid: ANNA, text: 'price 5'}]);
  // The page has taken it, but may have yet to show it.
  await expect(page.getByLabel('发送中')).toBeHidden();

  await (await inbox.frame()).evaluate(() => window.stand.signOut());
  await expect((await inbox.frame()).getByRole('button', {name: '登录', includeHidden: true})).toBeAttached();
  await expect(shown(page, '国际站登录已失效')).toBeVisible();
  await button(page, '稍后').click();
  await expect(shown(page, SHEET)).toBeHidden();
  await reply(page, 'or 4');
  await expect(shown(page, '国际站登录已失效，请重新登录后再发送')).toBeVisible();
  await expect(shown(page, SHEET)).toBeVisible();
  await (await inbox.frame()).getByRole('button', {name: '登录'}).click();
  await expect(shown(page, SHEET)).toBeHidden();
  await button(page, '重新发送').click();
  await expect.poll(inbox.log).toHaveLength(2);
});

test('a page that is lost with the network comes back with it, and takes the reply that waits', async ({
  page,
  openSignedIn,
}) => {
  const inbox = await layInbox(page);
  await openSignedIn();
  await openTab(page, '阿里TM');
  await openInquirer(page, 'Anna');
  await page.context().setOffline(true);
  await reload(inbox).catch(() => undefined);
  await reply(page, 'price 5');
  await button(page, '返回').click();
  await expect(button(page, '正在连接国际站')).toBeVisible();
  await page.context().setOffline(false);
  await expect(button(page, '已登录国际站')).toBeVisible();
  await expect.poll(inbox.log).toEqual([{cid: ANNA, text: 'price 5'}]);
});

const reload = async (inbox: StandIn) => (await inbox.frame()).evaluate(() => location.reload());

desktopTest('the desktop waits for a late list, and keeps it over a reload', async ({page, openSignedIn}) => {
  const inbox = await layInbox(page, {options: SLOW});
  await openSignedIn('/ali-chat');
  await expect(inquirerRow(page, 'Anna')).toBeVisible();
  await reload(inbox);
  await page.getByText('阿里TM', {exact: true}).first().click();
  await page.waitForTimeout(3000);
  await expectAtOnce(inquirerRow(page, 'Anna')).toBeVisible();
  await inquirerRow(page, 'Bob').click();
  await reply(page, 'to Bob');
  await expect.poll(inbox.log).toEqual([{cid: BOB, text: 'to Bob'}]);
});
