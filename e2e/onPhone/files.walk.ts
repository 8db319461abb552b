import {readFileSync} from 'node:fs';
import type {CDPSession, Locator} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {turnBackAfter} from '../elsewhere.ts';
import {expect, test} from '../phone.ts';
import {answerWithReport} from '../reports.ts';
import {ask, button, leaveFirstChat, openTab, shown} from '../steps.ts';

const DAY_MS = 86_400_000;
const SITE = 'http://localhost:5002/storage/v1/object/public/files';
const timeAgo = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString().replace('Z', '');

/** A report from a name that needs care, one of another chat, and trade data from an inquirer. */
const FILES = [
  {
    id: 31,
    chat_id: 12,
    chat_name: '查Acme',
    company_name: 'Acme',
    updated_at: timeAgo(0),
    key: 'u1/12/C# 报告.MD',
    url: `${SITE}/u1/12/C# 报告.MD`,
    meta: {file_name: 'C# 报告.MD'},
  },
  {
    id: 33,
    chat_id: 13,
    chat_name: '旧对话',
    updated_at: timeAgo(2),
    key: 'u1/13/old.md',
    url: `${SITE}/u1/13/old.md`,
    meta: {file_name: '旧.md'},
  },
  {
    id: 32,
    chat_id: 14,
    inquirer_name: 'Bob',
    updated_at: timeAgo(9),
    key: '',
    url: `${SITE}/tendata/7`,
    meta: {file_name: 'Nord.tendata', type: 'tendata', tendata_id: 7},
  },
];
const REPORT = Array.from({length: 300}, (_, line) => `第 ${line + 1} 行\n`).join('\n');

function serveFiles(backend: BackendControls) {
  const held = [...FILES];
  backend.reply('GET /files', () => ({json: {data: held, total: held.length, pageSize: 20}}));
  backend.reply('GET /storage/v1/object/authenticated/*', {text: REPORT});
  return held;
}

/** Drags with a finger, in small steps as a hand does. */
async function swipeLeft(finger: CDPSession, row: Locator, distance: number) {
  const {x, y, width, height} = (await row.boundingBox())!;
  const start = {x: x + width - 40, y: y + height / 2};
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', dx = 0) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{x: start.x - dx, y: start.y}],
    });
  await touch('touchStart');
  for (let dx = 5; dx <= distance; dx += 5) await touch('touchMove', dx);
  await touch('touchEnd');
}

test('finds files by day, name and company', async ({backend, openSignedIn}) => {
  serveFiles(backend);
  const page = await openSignedIn();
  await openTab(page, '文件');

  const month = `${new Date(Date.now() - 9 * DAY_MS).getMonth() + 1}月`;
  const headings = page.getByRole('heading').filter({hasNotText: '文件', visible: true});
  await expect(headings).toHaveText(['今天', '2天前', month]);
  await expect(page.getByText('来自 Bob 的对话')).toBeVisible();

  await page.getByRole('button', {name: '搜索'}).click();
  const field = page.getByPlaceholder('搜索文件名、类型...');
  await field.fill('ACME');
  await expect(page.getByText('旧.md')).toBeHidden();
  await expect(page.getByText('C# 报告.MD')).toBeVisible();
  await page.getByRole('button', {name: '清空'}).click();
  await expect(field).toBeFocused();
  await page.getByText('按公司分组').click();
  await expect(headings).toHaveText(['Acme', '未分组']);
  await page.getByText('取消').click();
  await expect(field).toBeHidden();
  await expect(headings).toHaveText(['Acme', '未分组']);

  // What hides files ends with the search: they would seem lost.
  await page.getByRole('button', {name: '搜索'}).click();
  await field.fill('acme ');
  await page.getByText('仅显示未分组').click();
  await expect(page.getByText('没有符合条件的未分组文件')).toBeVisible();
  await page.getByText('取消').click();
  await expect(page.getByText('C# 报告.MD')).toBeVisible();
});

test('an open report is its newest edition, and editions can be told apart', async ({
  backend,
  openSignedIn,
}) => {
  const held = serveFiles(backend);
  const page = await openSignedIn();
  await openTab(page, '文件');
  await page.getByText('C# 报告.MD').click();
  await expect(page.getByText('第 1 行', {exact: true})).toBeVisible();

  backend.reply('GET /storage/v1/object/authenticated/*', {text: '单价 90 美元'});
  held[0] = {...held[0]!, updated_at: timeAgo(0)};
  await turnBackAfter(page, 6000);
  await expect(page.getByText('单价 90 美元')).toBeVisible();

  backend.reply('GET /storage/v1/object/authenticated/*', {text: '单价 88 美元'});
  held.unshift({
    ...held[0]!,
    id: 34,
    key: 'u1/12/b.md',
    url: `${SITE}/u1/12/b.md`,
    updated_at: timeAgo(-0.1),
  });
  await turnBackAfter(page, 6000);
  await page.getByText('去查看').click();
  await expect(page.getByText('单价 88 美元')).toBeVisible();
  await page.getByRole('button', {name: '返回'}).click();
  const times = page.getByRole('button', {name: 'C# 报告.MD'}).getByText(/^\d\d-\d\d \d\d:\d\d$/);
  await expect(times).toHaveCount(2);
  expect(new Set(await times.allTextContents()).size).toBe(2);
});

test('a report that is written again shows no half of itself after a restart, and then its new text', async ({
  backend,
  openSignedIn,
}) => {
  const {id} = backend.state.chats.insert({name: '阀门', user_id: backend.state.demoUser.user_id});
  const page = await openSignedIn();
  await leaveFirstChat(page);
  await page.getByText('阀门', {exact: true}).click();
  answerWithReport(backend, id, 'Acme', '# Acme\n\n10 美元');
  await ask(page, '背调 Acme');
  await expect(shown(page, 'Acme 写好了')).toBeVisible();
  await expect(shown(page, '10 美元')).toBeVisible();
  await button(page, '关闭').click();
  await expect(page.getByRole('dialog')).toBeHidden();

  const [half, end] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  const waits = {half: half.promise, end: end.promise};
  answerWithReport(backend, id, 'Acme', '# Acme\n\n```\nDN50\n```\n\n12 美元', waits);
  await ask(page, '按 12 美元');
  await expect(page.getByRole('heading', {name: 'Acme'}).last()).toBeVisible();
  await page.reload();
  await leaveFirstChat(page);
  await page.getByText('阀门', {exact: true}).click();
  await page.getByText('报告正在生成中...').click();
  half.resolve();
  await expect(page.getByText('Acme 快好了')).toHaveCount(2);
  const report = page.getByRole('dialog', {name: '报告'});
  await expect(report).toHaveText('报告预览报告生成中...');
  end.resolve();
  await expect(report.getByText('12 美元')).toBeVisible();
  await page.getByText('全屏').click();
  await expect(report).toBeHidden();
  await expect(shown(page, '12 美元')).toBeVisible();
});

test('reads a report to its end, rates it and exports it under its name', async ({backend, openSignedIn}) => {
  serveFiles(backend);
  const page = await openSignedIn();
  await openTab(page, '文件');
  await page.getByText('C# 报告.MD').click();
  await expect(page.getByText('第 1 行', {exact: true})).toBeVisible();

  const [download, ...more] = backend.requestsTo('GET /storage/v1/object/authenticated/*');
  expect(more).toEqual([]);
  expect(decodeURIComponent(download!.path)).toBe('/storage/v1/object/authenticated/files/u1/12/C# 报告.MD');
  expect(download!.headers.authorization).toMatch(/^Bearer /);
  expect(Object.keys(download!.headers).filter(name => name.startsWith('x-'))).toEqual([]);

  const lastLine = page.getByText('第 300 行', {exact: true});
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 100_000);
  const question = page.getByText('觉得报告还不错？或者有什么建议或意见？');
  await expect
    .poll(async () => (await question.boundingBox())!.y - (await lastLine.boundingBox())!.y)
    .toBeGreaterThan(20);

  const saved = page.waitForEvent('download');
  await page.getByRole('button', {name: '导出'}).click();
  await page.getByText('保存为 PDF').click();
  expect((await saved).suggestedFilename()).toBe('C# 报告.pdf');
  expect(backend.requestsTo('POST /files/md-to-pdf')[0]?.body).toEqual({
    markdown: expect.stringContaining(REPORT),
    filename: 'C# 报告',
    pdf_engine: 'xelatex',
  });
  // The reader is still at the end.
  await expect(lastLine).toBeInViewport();

  backend.reply('POST /feedbacks/file', {json: {}});
  backend.clearRequests();
  const like = page.getByRole('button', {name: '赞'});
  await like.click();
  await expect(like).toHaveAttribute('aria-pressed', 'true');
  expect(backend.bodiesTo('POST /feedbacks/file')).toEqual([{file_id: 31, type: 'LIKE', tag: 'OTHER'}]);
  await page.getByRole('button', {name: '返回'}).last().click();
  await page.getByText('C# 报告.MD').click();
  await expect(like).toHaveAttribute('aria-pressed', 'true');
  expect(backend.requestsTo('GET /files')).toEqual([]);
});

test('turns the pages of trade data one list at a time', async ({backend, openSignedIn}) => {
  serveFiles(backend);
  const contacts = Array.from({length: 6}, (_, at) => ({id: `c${at}`, name: `联系人 ${at + 1}`}));
  const trade_data = Array.from({length: 12}, (_, at) => ({
    id: at,
    catalog: 'imports',
    sumOfUsd: at === 0 ? 12345.5 : 0,
  }));
  backend.reply('GET /tendata/7', {json: {data: {query_company_name: 'Nord', contacts, trade_data}}});
  const page = await openSignedIn();
  await openTab(page, '文件');
  await page.getByText('Nord.tendata').click();

  await expect(page.getByText('$12,345.5')).toBeVisible();
  await expect(page.getByText('$0')).toHaveCount(0);
  await page.getByRole('button', {name: '下一页'}).first().click();
  await expect(page.getByText('6-6 / 6')).toBeVisible();
  await expect(page.getByText('1-5 / 12')).toBeVisible();
});

test('deletes a file after a swipe and a question', async ({backend, openSignedIn}) => {
  const held = serveFiles(backend);
  const page = await openSignedIn();
  await openTab(page, '文件');
  const finger = await page.context().newCDPSession(page);
  const row = page.getByRole('button', {name: '旧.md'});
  const action = page.getByRole('button', {name: '删除'});
  const isGone = () => expect(action).toHaveCount(0);

  await swipeLeft(finger, row, 20);
  await isGone();
  await swipeLeft(finger, row, 35);
  await action.click();
  await expect(page.getByText('永久删除文件')).toBeVisible();
  await expect(page.getByText('将删除「旧.md」（')).toBeVisible();
  await page.getByRole('button', {name: '取消'}).click();
  await isGone();
  expect(backend.requestsTo('DELETE /files/:id')).toEqual([]);

  const refusal = backend.fail('DELETE /files/33');
  const since = backend.requests.length;
  const askAndConfirm = async () => {
    await swipeLeft(finger, row, 60);
    await action.click();
    await page.getByRole('button', {name: '删除'}).last().click();
    await expect(page.getByText('永久删除文件')).toBeHidden();
  };
  await askAndConfirm();
  await expect(page.getByText('服务暂时不可用，请稍后重试')).toBeVisible();
  await expect(row).toBeVisible();
  // It may be gone all the same, so the list is read again a little later.
  await backend.waitForRequest('GET /files', {since});

  refusal.remove();
  backend.clearRequests();
  backend.reply('DELETE /files/33', () => {
    held.splice(1, 1);
    return {json: {success: true}};
  });
  await askAndConfirm();
  await expect(row).toHaveCount(0);
  expect(backend.requestsTo('GET /files')).toEqual([]);
});

test('copies and takes back share links', async ({backend, openSignedIn, webSite}) => {
  const links = Array.from({length: 45}, (_, at) => ({
    id: at + 1,
    name: at === 44 ? '' : `链接 ${at + 1}`,
    created_at: '2025-03-07T16:30:00',
    meta: {hash: at === 44 ? 'a/b+1' : `h${at}`, chat_id: 1},
  }));
  backend.reply('GET /sharing/batch', ({query}) => {
    const page = Number(query.page);
    return {json: {groups: links.slice((page - 1) * 20, page * 20), total: 45, page, page_size: 20}};
  });
  const page = await openSignedIn();
  await openTab(page, '我的');
  await page.getByText('我共享的链接').click();
  await expect
    .poll(() =>
      backend
        .requestsTo('GET /sharing/batch')
        .map(({query}) => query.page)
        .toSorted(),
    )
    .toEqual(['1', '2', '3']);
  await expect(page.getByText('共享于 2025年3月8日 00:30').first()).toBeVisible();
  await page.mouse.move(200, 600);
  const last = page.getByText('Untitled sharing');
  await expect(async () => {
    await page.mouse.wheel(0, 10_000);
    await expect(last).toBeInViewport({timeout: 500});
  }).toPass();
  await last.click();
  const linked = page.frameLocator('iframe[title="共享链接"]');
  await expect(linked.getByText('无效的分享链接')).toBeVisible();
  await page.getByRole('button', {name: '关闭'}).last().click();
  await page.getByRole('button', {name: '复制链接'}).last().click();
  await expect(page.getByText('分享链接已复制')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(
    `${webSite}/sharing?sharing_hash=a%2Fb%2B1`,
  );

  const refusal = backend.fail('DELETE /sharing/45');
  await page.getByRole('button', {name: '删除链接'}).last().click();
  await expect(page.getByText('将删除「Untitled sharing」（共享于 2025年3月8日 00:30）')).toBeVisible();
  await page.getByRole('button', {name: '确认'}).click();
  await expect(page.getByText('服务暂时不可用，请稍后重试')).toBeVisible();
  await expect(page.getByText('永久删除共享链接')).toBeVisible();
  refusal.remove();
  backend.reply('DELETE /sharing/45', {json: {success: true}});
  await page.getByRole('button', {name: '确认'}).click();
  await expect(page.getByText('分享链接已删除')).toBeVisible();
  await expect(last).toHaveCount(0);
  expect(backend.requestsTo('GET /sharing/batch')).toHaveLength(3);
});

test('saves chosen messages as one picture, the oldest on top', async ({backend, openSignedIn}) => {
  const created_at = timeAgo(1);
  const messages = [1, 2, 3].flatMap(pair => [
    {id: 2 * pair, type: 'USER', message: `问题 ${pair}`, created_at},
    {id: 2 * pair + 1, type: 'SYSTEM', message: `回答 ${pair}`, created_at},
  ]);
  backend.reply('GET /chats/:id/messages', {json: {data: messages, has_more: false, last_message_id: 2}});
  const page = await openSignedIn();
  await leaveFirstChat(page);
  await page.getByText('蝶阀密封材料怎么选').click();
  await expect(page.getByText('回答 3', {exact: true})).toBeVisible();
  await page.getByRole('button', {name: '分享', exact: true}).last().click();
  await expect(page.getByRole('checkbox', {name: '选择消息 回答 3'})).toBeChecked();
  await expect(page.getByText('已选择2条消息')).toBeVisible();
  for (const text of ['问题 1', '回答 1']) await page.getByText(text, {exact: true}).click();
  await expect(page.getByText('已选择4条消息')).toBeVisible();

  await page.getByText('分享图片').click();
  await expect(page.locator('#qm-share-image-capture-host')).toHaveText(/问题 1.*回答 1.*问题 3.*回答 3/);
  await expect(page.getByText('分享图片预览')).toBeVisible();
  const download = page.waitForEvent('download');
  await page.getByRole('button', {name: '保存', exact: true}).click();
  const picture = readFileSync(await (await download).path());
  expect(picture.subarray(1, 4).toString()).toBe('PNG');
  await expect(page.getByText('图片已保存到相册')).toBeVisible();
  await expect(page.getByText('已选择4条消息')).toBeHidden();
});
