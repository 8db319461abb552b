import type {Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {ask, questionField} from '../steps.ts';
import {expect, test} from '../web.ts';

test.use({seed: 'empty'});

const addChat = ({state}: BackendControls, name: string): number =>
  state.chats.insert({name, user_id: state.demoUser.user_id}).id;

const openChat = (page: Page, name: string) =>
  page.getByRole('listitem').getByText(name, {exact: true}).click();

const said = (page: Page, text: string) => page.getByTestId('message-list').getByText(text, {exact: true});

test('ten chats answer at once, and the rest of the app goes on', async ({openSignedIn, backend}) => {
  test.setTimeout(180_000);
  const pieces = Array.from({length: 60}, (_, place) => `${place}阀`);
  const names = Array.from({length: 10}, (_, place) => `对话${place}`);
  for (const name of names) {
    backend.scriptAnswer(addChat(backend, name), {
      steps: [
        ...pieces.flatMap(v => [{event: {type: 'f', v}}, {pause: 250}]),
        {event: {type: 'title', v: `${name}的标题`}},
      ],
    });
  }
  const {files, demoUser} = backend.state;
  files.insert({user_id: demoUser.user_id, meta: {file_name: '阀门行情.md'}});
  const page = await openSignedIn();
  for (const name of names) {
    await openChat(page, name);
    await expect(questionField(page)).toHaveValue('');
    const since = backend.requests.length;
    await ask(page, `${name}的问题`);
    const isQuestion = ({body}: {body: unknown}) =>
      (body as {message?: string} | undefined)?.message === `${name}的问题`;
    await backend.waitForRequest(isQuestion, {timeoutMs: 2000, since});
  }
  await page.getByText('文件', {exact: true}).click();
  await expect(page.getByText('阀门行情.md')).toBeVisible({timeout: 2000});
  await page.getByText('对话', {exact: true}).click();
  // Their titles come though most of them hold no connection.
  for (const name of names) {
    await expect(page.getByRole('listitem').getByText(`${name}的标题`)).toBeVisible({timeout: 60_000});
  }

  for (const name of names) {
    await openChat(page, `${name}的标题`);
    await expect(said(page, pieces.join(''))).toBeVisible();
    await expect(said(page, `${name}的问题`)).toHaveCount(1);
  }
});

test('a question is in its chat or in its composer, whenever the app is closed', async ({
  page: first,
  openSignedIn,
  backend,
}) => {
  test.setTimeout(120_000);
  await openSignedIn();
  backend.delay('POST /chats/:id/messages', 300);
  let page = first;
  for (let moment = 0; moment < 6; moment++) {
    const name = `对话${moment}`;
    const chatId = addChat(backend, name);
    backend.scriptAnswer(chatId, {steps: [{pause: 200}, {event: {type: 'f', v: '完'}}, {pause: 400}]});
    await page.reload();
    await openChat(page, name);
    // Every other time the question gets no answer.
    if (moment % 2) backend.hold(`POST /chats/${chatId}/messages`);
    await ask(page, `问题${moment}`);
    await page.waitForTimeout(moment * 200);
    const next = await page.context().newPage();
    await page.close();
    page = next;

    await page.goto('/chat');
    await openChat(page, name);
    const places = async () => [
      await said(page, `问题${moment}`).count(),
      (await questionField(page).inputValue()).split('\n').filter(line => line === `问题${moment}`).length,
    ];
    await expect.poll(places, {timeout: 10_000}).toEqual(moment % 2 ? [0, 1] : [1, 0]);
    await page.waitForTimeout(500);
    expect(await places()).toEqual(moment % 2 ? [0, 1] : [1, 0]);
  }
});

test('a first question comes back though its chat was never made', async ({page, openSignedIn, backend}) => {
  await openSignedIn();
  backend.hold('POST /chats');
  await ask(page, '第一个问题');
  await expect(said(page, '第一个问题')).toBeVisible();
  await page.reload();
  await expect(questionField(page)).toHaveValue('第一个问题');
});
