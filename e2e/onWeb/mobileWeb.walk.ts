import {fillBook} from '../customerBook.ts';
import {button, questionField, tab} from '../steps.ts';
import {expect, IN_THE_HAND, test} from '../web.ts';

test.use(IN_THE_HAND);

test('the list of chats stays in front when it is read again', async ({backend, openSignedIn}) => {
  const page = await openSignedIn('/file');
  await page
    .getByText(/背调报告/)
    .first()
    .click();
  await expect(page.getByText('一、结论')).toBeVisible();
  await button(page, '返回').click();

  const reload = backend.hold('GET /chats');
  await tab(page, '对话').click();
  await reload.arrived;
  await expect(page.getByText(/背调$/).first()).toBeVisible();
  reload.release();

  const {x, y} = (await page.getByText(/背调$/).first().boundingBox())!;
  await page.mouse.move(x + 200, y);
  await page.mouse.down();
  await page.mouse.move(x, y, {steps: 8});
  await page.mouse.up();
  await page.getByText('编辑名称').click();
  await page.getByRole('textbox', {name: '对话名称'}).fill('新名');
  await button(page, '保存').click();
  await expect(page.getByText('新名', {exact: true})).toBeVisible();
  await expect(tab(page, '对话')).toBeVisible();
});

test('questions about companies find their chat, once', async ({backend, openSignedIn}) => {
  const page = await openSignedIn('/chat');
  await button(page, '返回').click();
  await tab(page, '潜客').click();
  await button(page, '追问').first().click();
  await expect(page).toHaveURL('/chat');
  await expect(questionField(page)).toBeVisible();
  await expect(page.getByRole('button', {name: /^移除/})).toHaveCount(1);

  await button(page, '返回').click();
  await expect(page).toHaveURL('/customer');
  await tab(page, '对话').click();
  await page.getByText('德国球阀客户挖掘', {exact: true}).click();
  await button(page, '打开潜客列表').click();
  await expect(page).toHaveURL('/customer/chat-card');
  await button(page, '返回').click();
  await expect(page).toHaveURL('/chat');

  await button(page, '打开潜客列表').click();
  const more = page.getByText('获取更多客户', {exact: true});
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 4000);
    await more.click({timeout: 2000});
  }).toPass();
  await expect(page.getByText('帮我获取更多客户：德国球阀采购商')).toBeVisible();
  // As the browser's own button: over the prospects and their chat to the list of chats.
  await button(page, '返回').click();
  await expect(page).toHaveURL('/customer/chat-card');
  await button(page, '返回').click();
  await expect(page).toHaveURL('/chat');
  await button(page, '返回').click();
  await page.getByText(/背调$/).first().click();
  await expect(questionField(page)).toHaveValue('');
  const {id} = backend.state.chats.find(chat => chat.name === '德国球阀客户挖掘')!;
  // The others only ask whether an answer is running.
  const questions = backend
    .requestsTo('POST /chats/:id/messages')
    .filter(({query}) => query.check === 'false');
  expect(questions.map(({path}) => path)).toEqual([`/chats/${id}/messages`]);
});

test('a double tap on a chat in an analysis opens no report that has come under the finger', async ({
  page,
  backend,
  openSignedIn,
}) => {
  // As in Safari before it told of a click what it was made with.
  await page.addInitScript(() => {
    const {get} = Object.getOwnPropertyDescriptor(PointerEvent.prototype, 'pointerType')!;
    Object.defineProperty(PointerEvent.prototype, 'pointerType', {
      get(this: PointerEvent) {
        return this.type === 'click' ? undefined : get!.call(this);
      },
    });
    Object.defineProperty(UIEvent.prototype, 'detail', {value: 1});
  });
  const [company] = fillBook(backend).companies;
  const [found] = company!.chats as {files: object[]}[];
  const files = [1, 2, 3].map(id => ({id, key: `u/${id}.md`, meta: {file_name: `报告 ${id}.md`}}));
  company!.chats = [1, 2, 3, 4].map(id => ({...found, chat_id: id, chat: {id, name: `对话 ${id}`}, files}));
  await openSignedIn('/customer');
  await page.getByText('Alpha', {exact: true}).click();
  await page.getByText('详情信息').click();
  const chat = page.getByText('对话 2', {exact: true});
  await chat.scrollIntoViewIfNeeded();
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, -150);
  // The wheel's glide.
  await page.waitForTimeout(300);
  const {x, y} = (await chat.boundingBox())!;
  await page.touchscreen.tap(x, y);
  await page.touchscreen.tap(x, y);
  const under = (await page.getByText('报告 1.md').boundingBox())!;
  expect(Math.abs(under.y - y)).toBeLessThan(16);
  // Its sheet would be there by then.
  await page.waitForTimeout(500);
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a reload makes nobody ask twice for more customers, while the assistant asks back', async ({
  backend,
  openSignedIn,
}) => {
  const {chatId} = fillBook(backend);
  const mayPay = {message: '将消耗 50 小鱼干', options: [{label: '继续', value: 1}]};
  backend.scriptAnswer(chatId, {steps: [{event: {type: 'interrupt', v: mayPay}}]});
  const page = await openSignedIn();
  await button(page, '返回').click();
  await page.getByText('阀门', {exact: true}).click();
  for (const isReloaded of [false, true]) {
    await page.getByRole('button', {name: '打开潜客列表'}).click();
    await expect(page).toHaveURL('/customer/chat-card');
    if (isReloaded) await page.reload();
    await page.getByText('获取更多客户', {exact: true}).click();
    await expect(page.getByText(mayPay.message)).toBeInViewport();
  }
  await expect(page.getByText('请先回答助手的问题')).toBeVisible();
  await expect(questionField(page)).toHaveValue('');
  const asked = backend.requestsTo('POST /chats/:id/messages').filter(({query}) => query.check !== 'true');
  expect(asked).toHaveLength(1);
});

test('a customer book on its way is not called empty', async ({backend, openSignedIn}) => {
  const load = backend.hold('GET /prospect/companies');
  const page = await openSignedIn('/customer');
  await expect(page.getByLabel('潜客列表').getByText('加载中...')).toBeVisible();
  load.release();
  await expect(button(page, '批量操作')).toBeVisible();
});

test('a page that was opened by its address has a way out', async ({openSignedIn}) => {
  const page = await openSignedIn('/customer');
  async function openInNewTab(path: string) {
    const fresh = await page.context().newPage();
    await fresh.goto(path);
    return fresh;
  }
  await expect(await openInNewTab('/customer/chat-card')).toHaveURL('/chat');
  for (const [path, behind] of [
    ['/mobile-profile-form', '/mobile-user-menu'],
    ['/customer-company-detail', '/customer'],
  ] as const) {
    const fresh = await openInNewTab(path);
    await button(fresh, '返回').click();
    await expect(fresh).toHaveURL(behind);
  }
  const team = await openInNewTab('/team');
  await team.getByRole('tab', {name: '对话'}).click();
  await expect(team).toHaveURL('/chat');
});

test('Back ends what is under way on a page before it leaves the page', async ({openSignedIn}) => {
  const page = await openSignedIn('/chat');
  await button(page, '返回').click();
  await page.getByText('产品目录翻译', {exact: true}).click();
  await button(page, '分享').last().click();
  await expect(page.getByText(/^已选择\d条消息$/)).toBeVisible();
  await page.goBack();
  await expect(questionField(page)).toBeVisible();
  await page.goBack();
  await page.getByText('德国球阀客户挖掘', {exact: true}).click();
  await expect(questionField(page)).toBeVisible();
  await page.goBack();

  await tab(page, '潜客').click();
  await page.getByRole('button', {name: /^排序/}).click();
  await expect(page.getByRole('radio').first()).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('radio')).toHaveCount(0);
  await button(page, '批量操作').click();
  await expect(button(page, '退出批量操作')).toBeVisible();
  await page.goBack();
  await expect(button(page, '批量操作')).toBeVisible();

  await page.getByRole('button', {name: /^排序/}).click();
  await expect(page.getByRole('radio').first()).toBeVisible();
  // The first one closes the choices, which are still there for a moment.
  await page.evaluate(() => {
    history.back();
    setTimeout(() => history.back(), 100);
  });
  await expect(page).toHaveURL('/chat');
});

test('Back closes what lies on the page by which the site was entered, and then leaves at once', async ({
  openSignedIn,
}) => {
  const page = await openSignedIn('/customer');
  const choices = page.getByRole('radio');
  const openChoices = async () => {
    await page.getByRole('button', {name: /^排序/}).click();
    await expect(choices.first()).toBeVisible();
  };
  await openChoices();
  await page.goBack();
  await expect(choices).toHaveCount(0);
  await openChoices();
  await choices.last().click();
  await expect(choices).toHaveCount(0);
  await expect(page).toHaveURL('/customer');
  await page.goBack();
  await expect(page).toHaveURL('/metadata.json');
});
