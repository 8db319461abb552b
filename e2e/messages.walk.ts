import type {Page} from '@playwright/test';
import {expect, test} from './phone.ts';

async function ask(page: Page, question: string) {
  await page.getByPlaceholder('现在就开始吧，输入公司名试试！').fill(question);
  await page.getByRole('button', {name: '发送', exact: true}).click();
}

/** A signal for a script that waits. */
function signal() {
  let give = () => {};
  return {until: new Promise<void>(resolve => (give = resolve)), give: () => give()};
}

test('an answer shows its steps, then its text, and its buttons when it is complete', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  const [text, end] = [signal(), signal()];
  backend.scriptAnswer('any', {
    steps: [
      {event: {type: 'i', v: '分析需求\n读取资料\n---\n搜索公司\n查询海关数据'}},
      {until: text.until},
      {event: {type: 'i', v: '\n+++'}},
      {event: {type: 'f', v: '结论**可靠**'}},
      {until: end.until},
    ],
  });
  await ask(page, '查Acme');
  await expect(page.getByText('查询海关数据')).toBeVisible();
  await expect(page.getByText(/^已思考（[1-9]\d*秒）$/)).toBeVisible();
  await expect(page.getByText('读取资料')).toBeHidden();
  await expect(page.getByText('完成', {exact: true})).toBeHidden();

  text.give();
  await expect(page.getByText('可靠', {exact: true})).toHaveCSS('font-weight', '700');
  await expect(page.getByText('完成', {exact: true})).toBeVisible();
  await expect(page.getByText('查询海关数据')).toBeHidden();
  await expect(page.getByText('+++')).toBeHidden();
  await expect(page.getByText('（以上内容由AI生成）')).toBeVisible();
  await expect(page.getByRole('button', {name: '点赞'})).toBeHidden();

  end.give();
  await expect(page.getByRole('button', {name: '点赞'})).toBeVisible();
});

test('a question of the assistant is answered inside its message', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  backend.scriptAnswer('any', {
    steps: [
      {event: {type: 'f', v: '找到三位联系人。'}},
      {
        event: {
          type: 'interrupt',
          v: {
            message: '是否查找邮箱？',
            options: [{label: '查找', value: 0}],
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
  await page.getByRole('checkbox', {name: /^记住我的选项/}).click();
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: '邮箱已解锁。'}}]});
  const before = backend.requests.length;
  await page.getByRole('button', {name: '查找'}).click();

  await expect(page.getByText('邮箱已解锁。')).toBeVisible();
  await expect(page.getByRole('button', {name: '查找'})).toBeHidden();
  await expect(page.getByText('查找', {exact: true})).toBeVisible();
  await expect(page.getByText('（以上内容由AI生成）')).toHaveCount(1);
  const sent = backend.requests.slice(before).filter(({method}) => method === 'PUT' || method === 'POST');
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
