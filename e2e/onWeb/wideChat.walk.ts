import type {Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {countRedraws, readRedraws} from '../../bench/redraws.ts';
import {fillBook} from '../customerBook.ts';
import {ask, button, questionField} from '../steps.ts';
import {expect, openChat, test} from '../web.ts';

test.use({seed: 'empty'});

/** The chat "阀门", whose answer names the company Alpha, and "水泵" without any list. */
function addChats(backend: BackendControls): number {
  const {state} = backend;
  const {chatId: chat_id} = fillBook(backend);
  const alpha = {type: 'company_basic', index: 99999, company_basic: {id: 1, display_name: 'Alpha'}};
  state.messages.insert({chat_id, message: '找阀门客户'});
  state.messages.insert({chat_id, type: 'SYSTEM', message: '找到两家。', actions: [JSON.stringify(alpha)]});
  state.messages.insert({chat_id, message: '还有吗'});
  state.messages.insert({chat_id, type: 'SYSTEM', message: '暂时没有。'});
  const other = state.chats.insert({name: '水泵', user_id: state.demoUser.user_id});
  state.messages.insert({chat_id: other.id, message: '水泵问题'});
  return chat_id;
}

const panel = (page: Page) => page.getByRole('complementary', {name: '侧边面板'});
const panelWidth = async (page: Page) => Math.round((await panel(page).boundingBox())?.width ?? 0);
const frontTab = (page: Page) => panel(page).getByRole('tab', {selected: true});
const said = (page: Page, text: string) => page.getByTestId('message-list').getByText(text, {exact: true});

async function dragGrip(page: Page, toX: number) {
  const {x, y, height} = (await panel(page).getByRole('separator').boundingBox())!;
  await page.mouse.move(x + 5, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(toX, y + height / 2, {steps: 6});
  await page.mouse.up();
}

test('the prospects of a chat open beside it, and its tabs come back', async ({
  page,
  openSignedIn,
  backend,
}) => {
  const chat_id = addChats(backend);
  for (const [id, title] of [
    [31, '德国阀门'],
    [32, '意大利阀门'],
  ]) {
    const card = JSON.stringify({type: 'chat_card', index: 99999, card: {id, title, status: '已完成'}});
    backend.state.messages.insert({chat_id, type: 'SYSTEM', message: '找到了。', actions: [card]});
  }
  await page.addInitScript(countRedraws);
  await openSignedIn();
  await page.getByRole('listitem').getByText('阀门', {exact: true}).click();
  await expect(panel(page).getByRole('heading', {name: '潜客列表'})).toBeVisible();
  await expect(panel(page).getByText('Beta', {exact: true})).toBeVisible();
  await expect.poll(() => panelWidth(page)).toBe(504);

  const before = await readRedraws(page);
  await dragGrip(page, 1430);
  await expect.poll(() => panelWidth(page)).toBe(320);
  await dragGrip(page, 100);
  await expect.poll(() => panelWidth(page)).toBe(728);
  await button(page, '收起列表').click();
  await dragGrip(page, 100);
  await expect.poll(() => panelWidth(page)).toBe(864);
  expect(await readRedraws(page)).toMatchObject({rows: before.rows, cards: before.cards});

  await button(page, '关闭面板').click();
  await expect(panel(page)).toBeHidden();
  await page.getByText('Alpha的AI分析').click();
  await expect(frontTab(page)).toHaveText('Alpha');
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain('company-1');

  const companies = backend.hold('GET /prospect/companies');
  await page.reload();
  await openChat(page, '阀门');
  await expect(panel(page).getByRole('tab')).toHaveText(['潜客列表', 'Alpha']);
  companies.release();
  await expect(frontTab(page)).toHaveText('Alpha');
  await expect(panel(page).getByText('公司概况')).toBeVisible();

  await panel(page).getByRole('tab', {name: '潜客列表'}).click();
  await panel(page).getByText('获取更多客户').click();
  await expect(said(page, '帮我获取更多客户：德国阀门')).toBeVisible();
});

test('a report opens its tab once, and only beside its own chat', async ({openSignedIn, backend}) => {
  const chatId = addChats(backend);
  const [more, end] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  const writing = {event: {type: 't', v: '写报告'}};
  backend.scriptAnswer(chatId, {
    steps: [
      writing,
      {event: {type: 'rc', v: '# 德国市场\n'}},
      {until: more.promise},
      writing,
      {event: {type: 'f', v: '还在写'}},
      {until: end.promise},
      writing,
      {event: {type: 'rc_done', report_key: 'u1/12/de.md', report_name: 'de.md'}},
    ],
  });
  const download = 'GET /storage/v1/object/authenticated/files/*';
  backend.reply(download, {text: '# 德国市场\n\n全文'});
  const file = {id: 31, key: 'u1/12/de.md', url: 'u1/12/de.md', meta: {file_name: 'de.md'}};
  backend.reply('GET /files', {json: {data: [file], total: 1, pageSize: 20}});

  const page = await openSignedIn();
  await openChat(page, '阀门');
  await expect(panel(page)).toBeVisible();
  await ask(page, '分析德国市场');
  await expect(frontTab(page)).toHaveText('德国市场');
  // In the tab and in the text, and in no head between them.
  await expect(panel(page).getByText('德国市场').filter({visible: true})).toHaveCount(2);
  await panel(page).getByRole('tab', {name: '潜客列表'}).click();
  more.resolve();
  await expect(said(page, '还在写')).toBeVisible();
  await expect(frontTab(page)).toHaveText('潜客列表');
  await button(page, '打开潜客列表').click();
  await expect(panel(page)).toBeHidden();

  await openChat(page, '水泵');
  end.resolve();
  await expect.poll(() => backend.state.messages.all().at(-1)?.actions.join()).toContain('de.md');
  await expect(said(page, '水泵问题')).toBeVisible();
  await expect(panel(page)).toBeHidden();

  await openChat(page, '阀门');
  await said(page, 'de.md').click();
  await expect(panel(page).getByText('全文')).toBeVisible();
  await expect(panel(page).getByRole('tab')).toHaveText(['潜客列表', '德国市场']);
  expect(backend.requestsTo(download)).toHaveLength(1);
  await panel(page).getByText('全屏').click();
  await expect(page).toHaveURL(/\/file$/);
});

test('an open report stays when its answer writes another one, and is renewed when that writes it again', async ({
  openSignedIn,
  backend,
}) => {
  const chatId = addChats(backend);
  const [another, again] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  let edition = '100 美元';
  backend.reply('GET /storage/v1/object/authenticated/files/*', ({path}) => ({
    text: path.includes('acme') ? `# Acme\n\n${edition}` : '# Nordwind\n\n全文',
  }));
  const write = (key: string, text: string) => [
    {event: {type: 't', v: '写报告'}},
    {event: {type: 'rc', v: text}},
    {event: {type: 'rc_done', report_key: `u1/12/${key}.md`, report_name: `${key}.md`}},
    {event: {type: 'f', v: `${key} 好了`}},
  ];
  backend.scriptAnswer(chatId, {
    steps: [
      ...write('acme', '# Acme\n\n100 美元'),
      {until: another.promise},
      ...write('nordwind', '# Nordwind\n\n全文'),
      {until: again.promise},
      ...write('acme', '# Acme\n\n90 美元'),
    ],
  });
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await ask(page, '背调两家');
  await said(page, 'acme.md').click();
  another.resolve();
  await expect(said(page, 'nordwind.md')).toBeVisible();
  await expect(panel(page).getByText('100 美元')).toBeVisible();
  edition = '90 美元';
  again.resolve();
  await expect(panel(page).getByText('90 美元')).toBeVisible();
  await said(page, 'nordwind.md').click();
  await expect(panel(page).getByText('全文')).toBeVisible();
});

test('the first question makes one chat, however often Enter is pressed', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  await expect(page.getByText('你能帮我做什么')).toBeVisible();
  await expect(page.getByText('加入外贸交流小组')).toBeVisible();
  const creation = backend.hold('POST /chats');
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: '你好'}}, {pause: 60_000}]});
  await questionField(page).fill('在吗');
  await page.keyboard.press('Enter');
  await creation.arrived;
  await page.keyboard.type('喂');
  await page.keyboard.press('Enter');
  creation.release();
  await expect(said(page, '你好')).toBeVisible();
  await expect(button(page, '停止生成')).toBeVisible();
  await expect(questionField(page)).toHaveValue(/^喂/);
  await expect(questionField(page)).toBeFocused();
  expect(backend.requestsTo('POST /chats')).toHaveLength(1);
});

test('a question brings the end of its chat into view, and the answer with it', async ({
  openSignedIn,
  backend,
}) => {
  const chat_id = addChats(backend);
  for (let place = 0; place < 60; place++) backend.state.messages.insert({chat_id, message: `第${place}条`});
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: `${'球阀\n\n'.repeat(40)}答完了`}}]});
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await questionField(page).fill('继续');
  // The prospects slide in beside the chat. On their way they would take the wheel.
  await button(page, '关闭面板').hover();
  await said(page, '第59条').hover();
  await page.mouse.wheel(0, -2000);
  await expect(said(page, '第59条')).not.toBeInViewport();
  await page.keyboard.press('Enter');
  await expect(said(page, '答完了')).toBeInViewport();

  // Its last words stay above a long question. A press reaches them only where nothing covers them.
  await questionField(page).fill('球阀\n'.repeat(12));
  await said(page, '答完了').click({trial: true});
});

test('the offers leave a long question its button', async ({openSignedIn}) => {
  const page = await openSignedIn();
  await page.setViewportSize({width: 1024, height: 700});
  await page.getByRole('link', {name: /^填写调查问卷/}).click({trial: true});
  await ask(page, '球阀\n'.repeat(12));
  await expect(questionField(page)).toHaveValue('');
});

test('a favourite shows its own messages, and stays until the server lets it go', async ({
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  backend.state.chats.all()[0]!.chat_card_id = undefined;
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await button(page, '分享对话').click();
  await expect(page.getByRole('checkbox', {name: '全选 4 / 4'})).toBeChecked();
  await page.keyboard.press('Escape');

  // A new chat has no toolbar that would lead out of picking.
  await button(page, '分享对话').click();
  await button(page, '新对话').click();
  await expect(questionField(page)).toBeVisible();
  await openChat(page, '阀门');

  // A click while reading picks nothing.
  await said(page, '找到两家。').click();
  await button(page, '收藏').last().click();
  await expect(page.getByText('2 / 4')).toBeVisible();
  await button(page, '收藏所选对话').click();
  await expect(page.getByText('收藏成功')).toBeVisible();

  const openFavorite = async () => {
    await page.getByLabel('用户菜单').click();
    await page.getByText('收藏夹', {exact: true}).click();
    await expect(page.getByText('请选择一个收藏会话进行查看')).toBeVisible();
    await page.getByRole('listitem').getByText('阀门', {exact: true}).click();
    await expect(said(page, '暂时没有。')).toBeVisible();
    await expect(said(page, '找到两家。')).toBeHidden();
  };
  await openFavorite();
  await button(page, '返回原对话').click();
  await expect(said(page, '找到两家。')).toBeVisible();

  await openFavorite();
  const remove = async () => {
    await button(page, '收藏操作').click();
    await page.getByRole('dialog').getByText('取消收藏').click();
  };
  backend.fail(({method}) => method === 'DELETE', {times: 1, json: {error: '稍后再试'}});
  await remove();
  await expect(page.getByText('稍后再试')).toBeVisible();
  await expect(said(page, '暂时没有。')).toBeVisible();
  await remove();
  await expect(page.getByText('暂无收藏')).toBeVisible();
});

test('a favourite that is opened while its chat still moves shows no empty room', async ({
  openSignedIn,
  backend,
}) => {
  const {state} = backend;
  const chat_id = addChats(backend);
  const message_ids = state.messages.group(chat_id).map(({id}) => id);
  state.favoriteGroups.insert({name: '收藏的阀门', user_id: state.demoUser.user_id, chat_id, message_ids});
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await page.getByLabel('用户菜单').click();
  const entry = await page.getByText('收藏夹', {exact: true}).elementHandle();
  // Pressed between the moment when the composer grows and the one when the app hears of it.
  await questionField(page).evaluate((field, favorites) => {
    const {parentElement: box} = field;
    const before = box!.clientHeight;
    new ResizeObserver(() => {
      if (box!.clientHeight > before) (favorites as HTMLElement).click();
    }).observe(box!);
    box!.style.paddingTop = '9px';
  }, entry);
  await page.getByRole('listitem').getByText('收藏的阀门', {exact: true}).click();
  await expect(said(page, '暂时没有。')).toBeInViewport();
});

test('a question about a company of a favourite leads back to its chat', async ({openSignedIn, backend}) => {
  addChats(backend);
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await button(page, '收藏').nth(1).click();
  await button(page, '收藏所选对话').click();
  await expect(page.getByText('收藏成功')).toBeVisible();
  await page.getByLabel('用户菜单').click();
  await page.getByText('收藏夹', {exact: true}).click();
  await page.getByRole('listitem').getByText('阀门', {exact: true}).click();
  await expect(said(page, '暂时没有。')).toBeHidden();
  await page.getByTestId('message-list').getByText(/Alpha/).click();
  await panel(page).getByRole('button', {name: '追问'}).first().click();
  await expect(button(page, '移除引用 Alpha')).toBeVisible();
  await expect(said(page, '暂时没有。')).toBeVisible();
});

test('a question from a panel that lies over its chat shows the composer', async ({
  page,
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  await page.setViewportSize({width: 800, height: 700});
  await openSignedIn();
  await openChat(page, '阀门');
  await expect(panel(page)).toBeVisible();
  await button(page, '展开列表').click();
  await panel(page).getByRole('button', {name: '追问'}).first().click();
  await expect(panel(page)).toBeHidden();
  await button(page, '移除引用 Beta').click();
});

test('a quoted company stays open beside the chat that its question makes', async ({
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: '你好'}}]});
  const page = await openSignedIn('/customer');
  await button(page, '追问').first().click();
  await page.getByRole('main').getByText('Beta', {exact: true}).click();
  await expect(panel(page).getByText('公司概况')).toBeVisible();
  await ask(page, '在吗');
  await expect(said(page, '你好')).toBeVisible();
  await expect(panel(page).getByText('公司概况')).toBeVisible();
});

test('every press on a link of an answer opens one new tab', async ({
  page,
  openSignedIn,
  backend,
  webSite,
}) => {
  const {state} = backend;
  const chat = state.chats.insert({name: '名录', user_id: state.demoUser.user_id});
  state.messages.insert({chat_id: chat.id, type: 'SYSTEM', message: `详见[协会](${webSite}/download)`});
  await openSignedIn();
  await openChat(page, '名录');
  for (const tabs of [2, 3]) {
    await page.getByRole('link', {name: '协会'}).click();
    await expect.poll(() => page.context().pages().length).toBe(tabs);
  }
});

test('a window that zooming has made low shows every sample question', async ({page, openSignedIn}) => {
  await page.setViewportSize({width: 960, height: 470});
  await openSignedIn();
  await expect(page.getByText(/^(帮我挖掘|我是一家)/)).toBeInViewport({ratio: 1});
  await expect(page.getByText('你能帮我做什么')).toBeInViewport({ratio: 1});
  await expect(questionField(page)).toBeInViewport({ratio: 1});
});
