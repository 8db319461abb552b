import type {BackendControls} from '../../backend/server.ts';
import {ask} from '../steps.ts';
import {expect, IN_THE_HAND, test} from '../web.ts';

/** The demonstration's first link: a background check, with a report and a company card. */
function sharedCheck({state}: BackendControls) {
  const {hash, chat_id} = state.sharings.all()[0]!;
  const {key, meta} = state.files.find(file => file.chat_id === chat_id && file.key !== '')!;
  return {path: `/sharing?sharing_hash=${hash}`, chatId: chat_id, key, fileName: meta.file_name};
}

test('a visitor reads the chat and its report, and is never asked who he is', async ({page, backend}) => {
  const {path, key, fileName} = sharedCheck(backend);
  const scripts: Promise<string>[] = [];
  page.on('response', reply => reply.url().endsWith('.js') && scripts.push(reply.text()));
  await page.goto(path);
  await expect(page.getByText(/^帮我背调/)).toBeInViewport();
  await expect(page.getByRole('button', {name: /的AI分析/})).toBeDisabled();
  await page.getByRole('button', {name: fileName}).click();
  await expect(page.getByText('一、结论')).toBeVisible();
  await expect(page).toHaveURL(path);

  await page.getByRole('link', {name: fileName}).click();
  await expect(page).toHaveURL(/\/sharing-file/);
  await expect(page.getByText('一、结论')).toBeVisible();
  expect(backend.requestsTo(`GET /sharing/file/${key}`)).toHaveLength(2);
  expect(backend.requests.filter(({headers}) => headers.authorization)).toEqual([]);

  // A word each of the share page itself, the sidebar, the inbox, paying, the team and the mail.
  const words = ['正在加载分享内容', '客户端/APP', '搜索询盘人、公司', '立即抢购', '邀请新成员', '添加邮箱'];
  const loaded = (await Promise.all(scripts))
    .join()
    .replace(/\\u([\da-f]{4})/gi, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)));
  expect(words.filter(word => loaded.includes(word))).toEqual(['正在加载分享内容']);
});

test('a visitor reads a report on the whole screen', async ({page, backend}) => {
  const {path, fileName} = sharedCheck(backend);
  await page.goto(path);
  await page.getByRole('button', {name: fileName}).click();
  await page.getByText('全屏').click();
  await expect(page).toHaveURL(/\/sharing-file/);
  await expect(page.getByText('一、结论')).toBeVisible();
});

test('a visitor reads an answer that is still being written, and is not told that it is whole', async ({
  page,
  backend,
}) => {
  const [sharing] = backend.state.sharings.all();
  const {chat_id} = sharing!;
  const texts = ['写完了', '写到一半'];
  sharing!.message_ids = texts.map((message, place) => {
    return backend.state.messages.insert({chat_id, type: 'SYSTEM', message, thinking: place === 1}).id;
  });
  await page.goto(sharedCheck(backend).path);
  for (const text of texts) await expect(page.getByText(text, {exact: true})).toBeVisible();
  await expect(page.getByText('（以上内容由AI生成）')).toHaveCount(1);
});

test('a visitor prints a long chat from its first message on', async ({page, backend}) => {
  const [sharing] = backend.state.sharings.all();
  const {chat_id} = sharing!;
  const texts = Array.from({length: 80}, (_, place) => `第 ${place + 1} 条`);
  const messages = texts.map(message => backend.state.messages.insert({chat_id, type: 'USER', message}));
  sharing!.message_ids = messages.map(({id}) => id);
  await page.goto(sharedCheck(backend).path);
  await expect(page.getByText('第 1 条', {exact: true})).toBeInViewport();

  await page.emulateMedia({media: 'print'});
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  expect(await page.getByText(/^第 \d+ 条$/).allTextContents()).toEqual(texts);
  expect(await page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(80 * 40);
});

test('a link that shows nothing says why', async ({page, backend}) => {
  const FILE = '/sharing-file?sharing_file_key=a/b c';
  const cases = [
    ['/sharing', undefined, '无效的分享链接'],
    ['/sharing?sharing_hash=gone', undefined, '无效的分享链接'],
    ['/sharing-file', undefined, '加载失败: 无效的分享链接'],
    [FILE, {status: 204}, '加载失败: 加载文件失败'],
    [FILE, {json: {meta: {type: 'tendata'}}}, '加载失败: 无效的 Tendata 文件'],
    [FILE, {json: {content: 'x', meta: {type: 'report', file_name: 'a.pdf'}}}, '暂不支持 PDF 后缀的文件'],
    [`/#${FILE}`, {json: {meta: {type: 'report', file_name: 'a.md'}}}, '文件内容为空'],
  ] as const;
  for (const [path, reply, text] of cases) {
    if (reply) backend.reply('GET /sharing/file/*', {...reply, times: 1});
    await page.goto(path);
    await expect(page.getByText(text, {exact: true})).toBeVisible();
  }

  backend.fail('GET /sharing/file/*', {status: 503, times: 1});
  await page.goto(FILE);
  backend.reply('GET /sharing/file/*', {json: {content: '正文', meta: {type: 'report', file_name: 'a.md'}}});
  const content = page.getByText('正文');
  // The page also looks again by itself, and may be quicker.
  await page.getByRole('button', {name: '重试', exact: true}).or(content).click();
  await expect(content).toBeVisible();

  const {path: conversation} = sharedCheck(backend);
  backend.state.sharings.all()[0]!.message_ids = [];
  await page.goto(conversation);
  await expect(page.getByText('分享的消息已被删除')).toBeVisible();

  const outage = backend.fail('GET /sharing', {dropConnection: true});
  await page.goto(conversation);
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible();
  outage.remove();
  await expect(page.getByText('分享的消息已被删除')).toBeVisible();
});

test("a stranger's markdown runs no script", async ({page, backend}) => {
  const content = '<img src=x onerror="window.hit=1">\n\n[看这里](javascript:window.hit=1)\n\n完';
  backend.reply('GET /sharing/file/*', {json: {content, meta: {type: 'report', file_name: 'a.md'}}});
  await page.goto('/sharing-file?sharing_file_key=a');
  await page.getByText('看这里').click();
  await expect(page.locator('[onerror], [href^="javascript"]')).toHaveCount(0);
  expect(await page.evaluate(() => 'hit' in window)).toBe(false);
});

test.describe('with a session', () => {
  test.use(IN_THE_HAND);

  test('the page asks for nothing of the user', async ({backend, openSignedIn}) => {
    const {path} = sharedCheck(backend);
    const page = await openSignedIn(path);
    await expect(page.getByText(/的AI分析$/)).toBeVisible();
    await page.waitForLoadState('networkidle');
    await expect(page).toHaveURL(path);
    expect(backend.requests.filter(({headers}) => headers.authorization)).toEqual([]);
  });

  test('the logo leads to a chat of his own', async ({backend, openSignedIn}) => {
    const {path, chatId} = sharedCheck(backend);
    const page = await openSignedIn(
      path,
      backend.state.users.insert({phone: '861', available_points: 9}).user_id,
    );
    await page.getByText(/的AI分析$/).waitFor();
    await page.getByRole('link', {name: '前往 Tessaly'}).click();
    const created = backend.waitForRequest('POST /chats');
    await ask(page, 'hi');
    await created;
    expect(backend.requests.filter(request => request.path.startsWith(`/chats/${chatId}`))).toEqual([]);
  });
});
