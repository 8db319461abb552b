import {expect, test} from '../phone.ts';
import {ask} from '../steps.ts';

test('an answer shows its steps, then its text, and its buttons when it is complete', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  const [text, end] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  backend.scriptAnswer('any', {
    steps: [
      {event: {type: 'i', v: '分析需求\n读取资料\n---\n搜索公司\n查询海关数据'}},
      {until: text.promise},
      {event: {type: 'i', v: '\n+++'}},
      {event: {type: 'f', v: '结论**可靠**'}},
      {until: end.promise},
    ],
  });
  await ask(page, '查Acme');
  await expect(page.getByText('查询海关数据')).toBeVisible();
  await expect(page.getByText(/^已思考（[1-9]\d*秒）$/)).toBeVisible();
  await expect(page.getByText('读取资料')).toBeHidden();
  await expect(page.getByText('完成', {exact: true})).toBeHidden();

  text.resolve();
  await expect(page.getByText('可靠', {exact: true})).toHaveCSS('font-weight', '700');
  await expect(page.getByText('完成', {exact: true})).toBeVisible();
  await expect(page.getByText('查询海关数据')).toBeHidden();
  await expect(page.getByText('+++')).toBeHidden();
  await expect(page.getByText('（以上内容由AI生成）')).toBeHidden();
  await expect(page.getByRole('button', {name: '点赞'})).toBeHidden();

  end.resolve();
  await expect(page.getByText('（以上内容由AI生成）')).toBeVisible();
  await expect(page.getByRole('button', {name: '点赞'})).toBeVisible();
});

test('a question of the assistant is answered inside its message', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  backend.scriptAnswer('any', {
    steps: [
      {event: {type: 'f', v: '找到三位联系人。\n\n'.repeat(40)}},
      {
        event: {
          type: 'interrupt',
          v: {
            message: '是否查找邮箱？',
            options: [
              {label: '查找', value: 0},
              {label: '其他', value: 'other'},
            ],
            allow_text_input: true,
            allow_remember_today: true,
            approval_id: 't1',
            approval_scope: 'hunter_contacts_batch',
            start_index: 0,
          },
        },
      },
    ],
  });
  await ask(page, '查Acme');
  const options = page.getByRole('button', {name: '查找'});
  await expect(options).toBeVisible();
  await ask(page, '查Beta');
  await expect(page.getByText('请先回答助手的问题')).toBeVisible();
  await expect(options).toBeInViewport({ratio: 1});
  await page.getByRole('button', {name: '其他'}).click();
  await expect(page.getByLabel('输入其他内容')).toBeFocused();
  await page.getByRole('checkbox', {name: /^记住我的选项/}).click();
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: '邮箱已解锁。'}}]});
  const before = backend.requests.length;
  const answering = backend.hold('POST /chats/:id/messages');
  await options.click();
  await answering.arrived;
  await expect(page.getByText('（以上内容由AI生成）')).toBeHidden();
  answering.release();

  await expect(page.getByText('邮箱已解锁。')).toBeVisible();
  await expect(options).toBeHidden();
  await expect(page.getByText('查找', {exact: true})).toBeVisible();
  await expect(page.getByText('（以上内容由AI生成）')).toHaveCount(1);
  // The app may ask once more whether all of the answer has come.
  const sent = backend.requests
    .slice(before)
    .filter(({method, query}) => (method === 'PUT' || method === 'POST') && query.check !== 'true');
  expect(sent.map(({method, body}) => ({method, body}))).toMatchObject([
    {method: 'PUT', body: {policy: 'approve'}},
    {
      method: 'POST',
      body: {
        message: '0',
        resume_value: {type: 'selection', value: 0, approval_id: 't1', remember_today: true},
      },
    },
  ]);
});

const CODE = 'const a = 1;\r\n  if (a) {\n\tb();\n}';
const STORED = `3. 第三项

**重点：**价格 $100，折后 $80

| 公司 | 国家 | 说明 |
|---|---|---|
| A GmbH |
| Donaudampfschifffahrtsgesellschaftskapitän |
| B Ltd | 德国 | 主营硬质合金刀具与铣刀，近一年从中国采购三次 |

\`\`\`js
${CODE}
\`\`\`

![产品图](http://localhost:5002/pictures/valve.svg)`;

test('a stored answer is laid out as it was meant', async ({openSignedIn, backend}) => {
  const {state} = backend;
  const chat = state.chats.insert({name: '规格', user_id: state.demoUser.user_id});
  state.messages.insert({chat_id: chat.id, type: 'SYSTEM', message: STORED});
  const page = await openSignedIn();
  await page.route('**/pictures/valve.svg', route =>
    route.fulfill({
      contentType: 'image/svg+xml',
      body: '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="160"><rect width="300" height="160"/></svg>',
    }),
  );
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByText('规格', {exact: true}).click();

  await expect(page.getByText('3.', {exact: true})).toBeVisible();
  await expect(page.getByText('重点：价格 $100，折后 $80')).toBeVisible();
  const picture = page.getByRole('img', {name: '产品图'});
  await expect(picture).toBeVisible();
  expect(await picture.boundingBox()).toMatchObject({width: 300, height: 160});
  // Only now, since the text makes room for the picture.
  const top = async (text: string) => (await page.getByText(text, {exact: true}).boundingBox())!.y;
  expect(await top('德国')).toBe(await top('B Ltd'));
  const longName = (await page.getByText(/^Donau/).boundingBox())!;
  const nextColumn = (await page.getByText('国家', {exact: true}).boundingBox())!;
  expect(longName.x + longName.width).toBeLessThanOrEqual(nextColumn.x);

  await page.getByRole('button', {name: '复制代码'}).click();
  await expect(page.getByText('已复制到剪切板')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(CODE);

  await page.getByRole('button', {name: '复制', exact: true}).click();
  await expect(page.getByText('已复制到剪贴板')).toBeVisible();
  const [types, text] = await page.evaluate(async () => {
    const [item] = await navigator.clipboard.read();
    return [item!.types, await navigator.clipboard.readText()];
  });
  expect(types).toContain('text/html');
  expect(text).toContain('3. 第三项\n\n重点：价格 $100，折后 $80\n\n公司 | 国家 | 说明');
});
