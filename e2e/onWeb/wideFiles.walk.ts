import {serverTime} from '../../backend/data/time.ts';
import type {BackendControls, Hold} from '../../backend/server.ts';
import {countRedraws, readRedraws} from '../../bench/redraws.ts';
import {turnBackAfter} from '../elsewhere.ts';
import {answerWithReport, reportSteps} from '../reports.ts';
import {ask, button, shown} from '../steps.ts';
import {expect, openChat, test} from '../web.ts';

const DOWNLOAD = 'GET /storage/v1/object/authenticated/*';
const DIAGRAM = '```mermaid\npie title 来源国\n"德国": 40\n```';
const REPORT = Array.from({length: 300}, (_, line) => `第 ${line + 1} 行\n`).join('\n');

/** The user's newest report, of today, as no favourite and unrated, under a name of its own. */
function prepareReport(backend: BackendControls) {
  const {files, demoUser} = backend.state;
  const file = files.all().findLast(({user_id, meta}) => user_id === demoUser.user_id && !meta.type)!;
  file.meta.file_name = '阀门行情.md';
  file.created_at = serverTime();
  backend.reply(DOWNLOAD, {text: REPORT});
}

test('an open file is kept, rated and exported where it is read, and remembers it', async ({
  page,
  openSignedIn,
  backend,
}) => {
  prepareReport(backend);
  await page.addInitScript(countRedraws);
  await openSignedIn('/file');
  await expect(page.getByText('请选择一个文件进行查看')).toBeVisible();
  await page.getByText('阀门行情.md').click();
  const place = page.getByText('第 150 行');
  await place.scrollIntoViewIfNeeded();
  const before = await readRedraws(page);

  await button(page, '收藏').dblclick();
  await expect(button(page, '取消收藏')).toBeVisible();
  await button(page, '赞').click();
  await expect(page.getByText('感谢你的支持')).toBeVisible();
  await expect(button(page, '赞')).toHaveAttribute('aria-pressed', 'true');
  await page.getByText('导出为...').click();
  const saved = page.waitForEvent('download');
  await page.getByText('保存为 Doc').click();
  expect((await saved).suggestedFilename()).toBe('阀门行情.docx');

  await expect(place).toBeInViewport();
  expect((await readRedraws(page)).parses).toBe(before.parses);
  const sent = ['POST /favorite/files', 'POST /feedbacks/file', DOWNLOAD];
  expect(sent.map(request => backend.requestsTo(request).length)).toEqual([1, 1, 1]);

  await page.getByText('对话', {exact: true}).click();
  await expect(page).toHaveURL(/chat/);
  await page.goBack();
  await expect(button(page, '取消收藏')).toBeVisible();
  await expect(button(page, '赞')).toHaveAttribute('aria-pressed', 'true');

  await page.getByText('阀门行情.md').click({button: 'right'});
  await page.getByText('删除', {exact: true}).click();
  await button(page, '确认').click();
  await expect(page.getByText('请选择一个文件进行查看')).toBeVisible();
});

test('the keys scroll an open file, and the panel beside a chat', async ({openSignedIn, backend}) => {
  prepareReport(backend);
  const page = await openSignedIn('/file');
  await page.getByText('阀门行情.md').click();
  const start = page.getByText('第 1 行', {exact: true});
  await expect(start).toBeInViewport();
  await page.keyboard.press('PageDown');
  await expect(start).not.toBeInViewport();

  await page.getByText('对话', {exact: true}).click();
  await openChat(page, '德国球阀客户挖掘');
  const company = page.getByLabel('潜客列表').getByRole('button', {name: '展开'}).first();
  await company.focus();
  await page.keyboard.press('PageDown');
  await expect(company).not.toBeInViewport();
});

test('a report is copied with its tables, and printed to its end', async ({page, openSignedIn, backend}) => {
  prepareReport(backend);
  backend.reply(DOWNLOAD, {
    text: `本月报价\n\n1. 球阀\n2. 法兰\n   - DN50\n\n| 客户 | 数量 |\n|---|---|\n| 甲 | 1 |\n| 乙 | 2 |\n\n\`\`\`\nselect 1\n\`\`\`\n${REPORT}\n${DIAGRAM}`,
  });
  await openSignedIn('/file');
  await page.getByText('阀门行情.md').click();
  await page.getByText('第 300 行').waitFor();

  const report = page.locator('[data-printed]');
  const copy = (type = 'text/plain') =>
    report.evaluate((element, type) => {
      const clipboardData = new DataTransfer();
      element.dispatchEvent(new ClipboardEvent('copy', {clipboardData, bubbles: true, cancelable: true}));
      return clipboardData.getData(type);
    }, type);
  await report.evaluate(element => getSelection()!.selectAllChildren(element));
  expect(await copy()).toContain('1. 球阀\n2. 法兰\n  • DN50\n客户\t数量\n甲\t1\n乙\t2\nselect 1\n第 1 行');
  expect(await copy('text/html')).toMatch(/<ol><li value="1">.*球阀.*<ul><li>.*DN50.*<\/ul>/);
  await expect(report.getByRole('row', {name: '甲 1'}).getByRole('cell')).toHaveText(['甲', '1']);
  await expect(report.getByRole('columnheader')).toHaveText(['客户', '数量']);
  await report.getByText('球阀', {exact: true}).evaluate(item => {
    const last = [...document.querySelectorAll('[role=listitem]')].find(one => one.textContent === '•DN50')!;
    getSelection()!.setBaseAndExtent(item.firstChild!, 0, last.lastElementChild!.firstChild!, 4);
  });
  expect(await copy()).toBe('1. 球阀\n2. 法兰\n  • DN50');
  for (const [from, to, copied] of [
    ['客户', '乙', '客户\t数量\n甲\t1\n乙'],
    ['1', '乙', '\t1\n乙'],
    ['甲', '1', '甲\t1'],
  ] as const) {
    await report.evaluate(
      (element, ends) => {
        const cells = [...element.querySelectorAll('[role=row] > *')];
        const [start, end] = ends.map(text => cells.find(cell => cell.textContent === text)!.firstChild!);
        getSelection()!.setBaseAndExtent(start!, 0, end!, end!.textContent!.length);
      },
      [from, to],
    );
    expect(await copy()).toBe(copied);
  }
  await page.getByText('本月报价').click({clickCount: 3});
  expect(await page.evaluate(() => getSelection()!.toString().trim())).toBe('本月报价');
  // The browser copies a plain line by itself.
  expect(await copy()).toBe('');

  const printedDiagram = report.locator('[data-on-paper] img');
  await printedDiagram.waitFor({state: 'attached'});
  await page.emulateMedia({media: 'print'});
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  await expect(button(page, '收藏')).toBeHidden();
  await expect(printedDiagram).toHaveAttribute('src', /^data:image/);
  await expect(report.locator('iframe')).toBeHidden();
  expect(await page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(6000);
  await page.evaluate(() => dispatchEvent(new Event('afterprint')));
  await page.emulateMedia({media: 'screen'});
  await expect(button(page, '收藏')).toBeVisible();
});

test("a flowchart has the app's boxes and lines, unless it brings a theme", async ({
  openSignedIn,
  backend,
}) => {
  prepareReport(backend);
  const chart = (theme = '') => `\`\`\`mermaid\n${theme}flowchart LR\nA ==> B\nB --> C\n\`\`\`\n`;
  backend.reply(DOWNLOAD, {text: chart() + chart("%%{init: {'theme': 'dark'}}%%\n")});
  const page = await openSignedIn('/file');
  await page.getByText('阀门行情.md').click();
  const [plain, dark] = [0, 1].map(place => page.frameLocator('iframe').nth(place));
  const box = plain!.locator('.node rect').first();
  await expect(box).toHaveCSS('fill', 'rgb(248, 249, 250)');
  await expect(box).toHaveCSS('stroke-width', '2px');
  const lines = plain!.locator('.flowchart-link');
  await expect(lines.first()).toHaveCSS('stroke-width', '3.5px');
  await expect(lines.last()).toHaveCSS('stroke-width', '2px');
  await expect(dark!.locator('.node rect').first()).toHaveCSS('fill', 'rgb(31, 32, 32)');
});

test('a file takes a reason, says when it cannot be read, and leads to its chat', async ({
  openSignedIn,
  backend,
}) => {
  prepareReport(backend);
  const page = await openSignedIn('/file');
  await page.getByText('阀门行情.md').click();
  await button(page, '踩').click();
  await page.getByText('信息不全').click();
  await button(page, '提交').click();
  await expect(button(page, '踩')).toHaveAttribute('aria-pressed', 'true');

  backend.fail(DOWNLOAD);
  await page.reload();
  await expect(page.getByText('加载失败', {exact: true})).toBeVisible();
  await expect(button(page, '踩')).toBeHidden();
  await page.getByText('查看原对话').click();
  await expect(page.getByText('（以上内容由AI生成）').last()).toBeVisible();
  await page.goBack();
  await expect(page.getByText('加载失败', {exact: true})).toBeVisible();

  backend.fail(DOWNLOAD, {status: 400, json: {statusCode: '404', error: 'not_found'}});
  await button(page, '重试').click();
  await expect(page.getByText('该文件已被删除，或您已无权查看')).toBeVisible();
});

test('a file or a chat that is found late fetches nobody back', async ({openSignedIn, backend}) => {
  const {demoUser, chats, messages, files} = backend.state;
  const {user_id} = demoUser;
  const {id} = chats.insert({user_id, name: '有链接的对话'});
  messages.insert({chat_id: id, type: 'SYSTEM', message: '见[新报告](new/report.md)'});
  const page = await openSignedIn();
  await openChat(page, '有链接的对话');
  const later = chats.insert({user_id});
  files.insert({user_id, chat_id: later.id, key: 'new/report.md', meta: {file_name: '新报告.md'}});

  const leaveBefore = async (answer: Hold) => {
    await answer.arrived;
    await button(page, '潜客').click();
    answer.release();
    await page.waitForTimeout(500);
    await expect(page).toHaveURL(/customer/);
  };
  const list = backend.hold('GET /files');
  await page.getByText('新报告').click();
  await leaveBefore(list);

  await button(page, '文件').click();
  await page.getByText('新报告.md').click();
  const chat = backend.hold('GET /chats/:id');
  await page.getByText('查看原对话').click();
  await leaveBefore(chat);
});

test("a platform's administrator rates nothing", async ({openSignedIn, backend}) => {
  prepareReport(backend);
  const platform = {is_platform_admin: true, can_view: true, can_edit: true};
  Object.assign(backend.state.demoUser, {platform});
  const page = await openSignedIn('/file');
  // The day's filter shows once his rights are known.
  await page.getByRole('button', {name: /^\d{4}-\d\d-\d\d$/}).waitFor();
  await page.getByText('阀门行情.md').click();
  await button(page, '赞').click();
  await button(page, '踩').click();
  // A dialog would be in the way of this press, and a rating would have gone out before it.
  await button(page, '收藏').click();
  await expect(button(page, '取消收藏')).toBeVisible();
  expect(backend.requestsTo('POST /feedbacks/file')).toEqual([]);
});

test('a report that is written again is the new one wherever it is open, and in Word', async ({
  page,
  openSignedIn,
  backend,
}) => {
  const {id} = backend.state.chats.insert({name: '两家', user_id: backend.state.demoUser.user_id});
  await openSignedIn();
  await openChat(page, '两家');
  const write = async (name: string, price: number) => {
    answerWithReport(backend, id, name, `# ${name}\n\n${price} 美元`);
    await ask(page, `${name} 按 ${price} 美元`);
    await expect(shown(page, `${name} 写好了`).last()).toBeVisible();
  };
  await write('Acme', 10);
  await write('Nordwind', 20);
  const other = await page.context().newPage();
  await other.goto('/file');
  await other.getByText('Acme.md').click();
  await expect(other.getByText('10 美元')).toBeVisible();
  await button(other, '收起列表').click();

  for (const price of [12, 14]) {
    // The card of the first edition stands for the same file.
    await shown(page, 'Acme.md').first().click();
    await write('Acme', price);
    await write('Nordwind', price + 10);
    await shown(page, 'Acme.md').first().click();
    await expect(shown(page, `${price} 美元`)).toBeVisible();
    await turnBackAfter(other, 6000);
    await expect(other.getByText(`${price} 美元`)).toBeVisible();
    const saved = other.waitForEvent('download');
    await other.getByText('导出为...').click();
    await other.getByText('保存为 Doc').click();
    await saved;
    expect(backend.bodiesTo('POST /files/md-to-docx').at(-1)).toMatchObject({
      markdown: expect.stringContaining(`${price} 美元`),
    });
  }
  await expect(page.getByRole('tab')).toHaveText(['Acme', 'Nordwind']);
});

test('each tab keeps its own of the reports that an answer writes, through the next editions and other chats', async ({
  openSignedIn,
  backend,
}) => {
  const {chats, demoUser} = backend.state;
  const {id} = chats.insert({name: '两家', user_id: demoUser.user_id});
  chats.insert({name: '别的', user_id: demoUser.user_id});
  const page = await openSignedIn();
  await openChat(page, '两家');
  const askForBoth = async (price: number, end?: Promise<unknown>) => {
    const write = (name: string, waits = {}) =>
      reportSteps(backend, id, name, `# ${name} 背调\n\n${name} 报 ${price} 美元`, waits);
    backend.scriptAnswer(id, {steps: () => [...write('Acme'), ...write('Nordwind', {end})]});
    await ask(page, `按 ${price} 美元`);
  };
  const expectOwnTexts = async (price: number) => {
    for (const name of ['Acme', 'Nordwind']) {
      await page.getByRole('tab', {name}).click();
      await expect(page.getByRole('tabpanel')).toContainText(`${name} 报 ${price} 美元`);
    }
  };

  const end = Promise.withResolvers<void>();
  await askForBoth(10, end.promise);
  await expect(shown(page, 'Nordwind 快好了')).toBeVisible();
  await expect(page.getByRole('tabpanel')).toContainText('Acme 报 10 美元');
  await shown(page, '报告正在生成中...').click();
  await expectOwnTexts(10);
  end.resolve();
  await shown(page, 'Nordwind.md').click();
  await openChat(page, '别的');
  await openChat(page, '两家');
  await shown(page, 'Acme.md').click();
  await expectOwnTexts(10);

  await askForBoth(12);
  await expect(shown(page, 'Nordwind 写好了').last()).toBeVisible();
  await expectOwnTexts(12);
  await page.getByRole('tab', {name: 'Acme'}).click();
  await page.getByText('全屏').click();
  await expect(page).toHaveURL(/file/);
  await expect(shown(page, 'Acme 报 12 美元')).toBeVisible();
});
