import type {AnswerScript, ScriptStep} from '../../backend/answer/script.ts';
import {expect, test} from '../phone.ts';
import {ask, button, questionField, showPage} from '../steps.ts';

const STREAM = 'POST /chats/:id/messages';

/** Pieces of one paragraph, and the text that they make. */
const PIECES = Array.from({length: 40}, (_, position) => `${position}阀`);
const ANSWER = PIECES.join('');
const inPieces = (pieces: string[]): ScriptStep[] =>
  pieces.flatMap(v => [{event: {type: 'f', v}}, {pause: 40}]);
const answer = (...steps: ScriptStep[]): AnswerScript => ({steps});

test('a first question creates its chat and is answered in it', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  backend.scriptAnswer('any', answer(...inPieces(PIECES), {pause: 1000}));
  await ask(page, '查一下Relaxdays');
  await expect(page.getByText('Tessaly正在思考...')).toBeVisible();
  await expect(page.getByText(ANSWER)).toBeVisible();
  await expect(page.getByText('Tessaly正在思考...')).toBeHidden();
  await expect(page.getByText('查一下Relaxdays', {exact: true})).toHaveCount(1);
  expect(backend.bodiesTo('POST /chats')).toEqual([{name: '新对话'}]);
  expect(backend.requestsTo(STREAM).map(({query}) => query)).toEqual([{check: 'false'}]);
});

test('what is marked above a growing sentence stays marked, and words of it can become a link', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  const gates = [Promise.withResolvers<void>(), Promise.withResolvers<void>()] as const;
  const [paragraph, sentence] = ['德国的球阀采购多由区域分销商完成。', '见'];
  backend.scriptAnswer(
    'any',
    answer(
      ...inPieces([`${paragraph}\n\n`, sentence]),
      {until: gates[0].promise},
      ...inPieces(['www']),
      {until: gates[1].promise},
      ...inPieces(['.acme.de/球阀', ' 与**目录**']),
    ),
  );
  await ask(page, '采购');
  await page
    .getByText(paragraph)
    .evaluate(({firstChild}) => getSelection()!.setBaseAndExtent(firstChild!, 3, firstChild!, 5));
  gates[0].resolve();
  await expect(page.getByText(`${sentence}www`, {exact: true})).toBeVisible();
  expect(await page.evaluate(() => String(getSelection()))).toBe('球阀');
  gates[1].resolve();
  await expect(page.getByText(`${sentence}www.acme.de/球阀 与目录`, {exact: true})).toBeVisible();
  await expect(page.getByRole('link', {name: 'www.acme.de/', exact: true})).toBeVisible();
});

test('a running answer can be stopped while the next question is being written', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  backend.scriptAnswer('any', answer(...inPieces(PIECES), {pause: 60_000}));
  await ask(page, '长问题');
  await expect(page.getByText(ANSWER)).toBeVisible();
  await questionField(page).fill('下一个');
  await page.getByRole('button', {name: '停止生成'}).click();
  await expect(page.getByText('已停止')).toBeVisible();
  await expect(questionField(page)).toHaveValue('下一个');
  expect(backend.requestsTo(STREAM)).toHaveLength(1);
});

test('a press that comes as the answer ends neither sends a half-written question nor opens the menu', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  for (const [former, written] of ['', '下一个'].entries()) {
    const end = Promise.withResolvers<void>();
    backend.scriptAnswer('any', answer(...inPieces(['好的']), {until: end.promise}));
    await ask(page, '长问题');
    await expect(page.getByText('好的')).toHaveCount(former + 1);
    await page.keyboard.type(written);
    await page.evaluate(() => {
      const findStop = () => document.querySelector('[aria-label="停止生成"]');
      const {x, y, width, height} = findStop()!.getBoundingClientRect();
      const pressAtEnd = () => {
        const there = document.elementFromPoint(x + width / 2, y + height / 2);
        if (findStop()) requestAnimationFrame(pressAtEnd);
        else there!.closest<HTMLElement>('button, [role=button]')!.click();
      };
      pressAtEnd();
    });
    end.resolve();
    await expect(button(page, '停止生成')).toBeHidden();
    await page.waitForTimeout(500);
    await expect(questionField(page)).toHaveValue(written);
    await expect(button(page, '收起附件菜单')).toBeHidden();
  }
  expect(backend.requestsTo(STREAM)).toHaveLength(2);
  await button(page, '发送').click();
  await expect(questionField(page)).toHaveValue('');
});

test('a report that is being written opens over nobody who writes', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  const gates = Array.from({length: 3}, () => Promise.withResolvers<void>());
  const piece = {event: {type: 't', v: '写报告'}};
  const steps = gates.flatMap(({promise}, place) => [{until: promise}, piece, ...inPieces([`第${place}段`])]);
  backend.scriptAnswer('any', answer(...inPieces(['好的']), {pause: 100}));
  // More of it keeps coming: a dialog that has just closed still lies over the page for a moment.
  backend.scriptAnswer('any', answer(...steps, {pause: 500}, piece, {pause: 60_000}));
  await ask(page, '你好');
  const dislike = button(page, '点踩');
  await expect(dislike).toBeVisible();
  await ask(page, '分析德国市场');

  await page.keyboard.type('next: 100');
  gates[0]!.resolve();
  await expect(page.getByText('第0段')).toBeVisible();
  await page.keyboard.type('0 pcs');
  await expect(questionField(page)).toHaveValue('next: 1000 pcs');
  await expect(questionField(page)).toBeFocused();

  await dislike.first().click();
  const reason = page.getByPlaceholder(/^我们想知道你对此回答不满意的原因/);
  await reason.click();
  await page.keyboard.type('价格');
  gates[1]!.resolve();
  await expect(page.getByText('第0段第1段')).toBeAttached();
  await page.keyboard.type('不对');
  await expect(reason).toHaveValue('价格不对');
  await page.getByRole('dialog').getByRole('button', {name: '关闭'}).click();
  await expect(reason).toBeHidden();

  gates[2]!.resolve();
  await expect(page.getByRole('dialog', {name: '报告'})).toBeVisible();
});

test('an answer survives broken connections, also one that breaks inside a character', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  backend.scriptAnswer(
    'any',
    answer(
      ...inPieces(PIECES.slice(0, 15)),
      {breakConnection: true},
      ...inPieces(PIECES.slice(15, 30)),
      {pause: 1200},
      {breakConnection: true, inside: {type: 'f', v: PIECES[30]}, characters: 42},
      ...inPieces(PIECES.slice(31)),
    ),
  );
  await ask(page, '断线');
  await expect(page.getByText(ANSWER, {exact: true})).toBeVisible();
});

test('an answer goes on after a stay in the background', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  backend.scriptAnswer('any', answer(...inPieces(PIECES)));
  await ask(page, '后台');
  await expect(page.getByText('0阀1阀2阀')).toBeVisible();
  await showPage(page, 'hidden');
  await page.waitForTimeout(500);
  await showPage(page, 'visible');
  await expect(page.getByText(ANSWER, {exact: true})).toBeVisible();
  expect(
    backend
      .requestsTo(STREAM)
      .map(({query}) => query.check)
      .slice(0, 2),
  ).toEqual(['false', 'true']);
});

test('a first question goes on where it was asked, wherever the user has gone', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  const goBack = () => page.getByRole('button', {name: '返回'}).click();
  backend.scriptAnswer('any', answer(...inPieces(PIECES)));
  const creation = backend.hold('POST /chats');
  await ask(page, '第一问');
  await creation.arrived;
  await goBack();
  await page.getByText('球阀报价单模板').click();
  creation.release();
  await backend.waitForRequest(STREAM, {since: 0});
  await expect(page.getByRole('heading', {name: '球阀报价单模板'})).toBeVisible();

  await goBack();
  await page.getByTestId('chat-name').filter({visible: true, hasText: '新对话'}).click();
  await expect(page.getByText(ANSWER)).toBeVisible();
  await expect(page.getByText('第一问', {exact: true})).toHaveCount(1);
});

test('a question that cannot leave comes back into the composer', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  const refusal = backend.fail('POST /chats');
  await ask(page, '新问题');
  await expect(page.getByText('创建会话失败')).toBeVisible();
  await expect(questionField(page)).toHaveValue('新问题');
  await page.reload();
  await expect(questionField(page)).toHaveValue('新问题');
  refusal.remove();

  backend.fail(STREAM, {status: 402, json: {code: 40001}});
  await page.getByRole('button', {name: '发送', exact: true}).click();
  await expect(page.getByText(/小鱼干余额不足以支持该查询/)).toBeVisible();
  await expect(questionField(page)).toHaveValue('新问题');
  // The chat that was made for it is gone again.
  await backend.waitForRequest('DELETE /chats/:id', {since: 0});
  await page.getByRole('button', {name: '返回'}).click();
  await expect(page.getByTestId('chat-name').filter({visible: true, hasText: '新对话'})).toHaveCount(0);
});

test('a first question that did not get through stands before the user when the app starts again', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  await questionField(page).press('Enter');
  await expect(questionField(page)).toHaveValue('');
  const cut = backend.fail(STREAM, {dropConnection: true});
  await ask(page, '第一问');
  // Both while it is still being tried, and after that.
  await backend.waitForRequest(STREAM, {since: 0});
  let written = '第一问';
  for (const next of ['第一问', '改过的一问', '改过的一问', '改过的一问']) {
    await page.reload();
    await expect(questionField(page)).toHaveValue(written);
    await questionField(page).fill((written = next));
  }
  cut.remove();
  await button(page, '发送').click();
  await expect(button(page, '停止生成')).toBeHidden();
  await page.getByRole('button', {name: '返回'}).click();
  expect(backend.requestsTo('POST /chats')).toHaveLength(1);

  await page.reload();
  await expect(page.getByRole('heading', {name: '嗨，我是外贸专家Tessaly'})).toBeVisible();
});

test('a chat that the app was closed before hearing of is gone when it starts again', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  const answerTo = backend.hold('POST /chats');
  await ask(page, '第一问');
  await answerTo.arrived;
  backend.state.chats.insert({name: '新对话', user_id: backend.state.demoUser.user_id});
  await page.reload();
  await expect(questionField(page)).toHaveValue('第一问');
  await backend.waitForRequest('DELETE /chats/:id', {since: 0});
  await page.getByRole('button', {name: '返回'}).click();
  await expect(page.getByText('球阀报价单模板')).toBeVisible();
  await expect(page.getByTestId('chat-name').filter({visible: true, hasText: '新对话'})).toHaveCount(0);
});
