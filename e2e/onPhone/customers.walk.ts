import type {Page} from '@playwright/test';
import {fillBook, PEOPLE, type Book} from '../customerBook.ts';
import {expect, test as base} from '../phone.ts';
import {ask, button, openTab, questionField, tab} from '../steps.ts';

const test = base.extend<{book: Book; openBook: () => Promise<Page>}>({
  seed: 'empty',
  book: async ({backend}, use) => use(fillBook(backend)),
  openBook: async ({book, openSignedIn}, use) => {
    await use(async () => {
      expect(book.companies).toHaveLength(4);
      const page = await openSignedIn();
      await openTab(page, '潜客');
      await expect(page.getByText('Beta', {exact: true})).toBeVisible();
      return page;
    });
  },
});

/** A text on the screen in front; those behind it and in other tabs stay in the page. */
const text = (page: Page, content: string | RegExp) =>
  page
    .getByText(content, {exact: true})
    .and(page.locator('xpath=//*[not(ancestor-or-self::*[@aria-hidden="true"])]'))
    .filter({visible: true});
const shownNames = (page: Page) => text(page, /^(Alpha|Beta|Gamma|Delta)$/);
const reads = 'POST /prospect/companies/:id/read';

test('the best match comes first, until another order is chosen', async ({openBook}) => {
  const page = await openBook();
  await expect(shownNames(page)).toHaveText(['Beta', 'Alpha', 'Delta', 'Gamma']);
  await expect(page.getByText('精准匹配')).toHaveCount(2);
  await expect(page.getByText('潜在匹配')).toHaveCount(1);
  await expect(page.getByText('德国')).toBeVisible();
  await expect(page.getByText('usa', {exact: true})).toBeVisible();

  for (const [order, names] of [
    ['匹配度低到高', ['Delta', 'Gamma', 'Beta', 'Alpha']],
    ['发现时间从旧到新', ['Alpha', 'Beta', 'Delta', 'Gamma']],
  ] as const) {
    await page.getByRole('button', {name: /^排序/}).click();
    await page.getByText(order, {exact: true}).click();
    await expect(shownNames(page)).toHaveText([...names]);
  }
});

test('contacts are paid for once and then shown', async ({openBook, backend, book}) => {
  const page = await openBook();
  const alpha = page.getByText('Alpha', {exact: true});
  await alpha.click();
  await expect(page.getByRole('img', {name: '未读'})).toHaveCount(0);
  const cover = page.getByText('联系人邮箱待解锁，解锁后可查看完整邮箱。');
  await expect(cover).toBeVisible();
  await expect(page.getByRole('button', {name: /^复制/})).toHaveAccessibleName('复制Bo的邮箱');
  await alpha.click();
  await alpha.click();
  expect(backend.requestsTo(reads)).toHaveLength(1);
  const elsewhere = await page.context().newPage();
  await elsewhere.goto('/');
  await openTab(elsewhere, '潜客');
  await elsewhere.getByText('Alpha', {exact: true}).click();

  backend.reply('POST /prospect/companies/:id/unlock-contacts', () => {
    Object.assign(book.companies[0] ?? {}, {
      key_contact: PEOPLE.map(person => ({...person, email_locked: false, email: `${person.name}@alpha.de`})),
    });
    return {json: {data: {id: 1}}};
  });
  const slow = backend.hold('POST /prospect/companies/:id/unlock-contacts');
  await page.getByText('解锁联系人邮箱').click();
  await page.getByText('解锁中...请稍后').click();
  await slow.arrived;
  await elsewhere.getByText('解锁联系人邮箱').click();
  await elsewhere.getByRole('alertdialog', {name: '确认再次解锁'}).getByText('取消').click();
  slow.release();
  await expect(page.getByText('联系人邮箱已解锁', {exact: true})).toBeVisible();
  await expect(cover).toBeHidden();
  await elsewhere.getByText('解锁联系人邮箱').click();
  await expect(elsewhere.getByText('Anna@alpha.de')).toBeVisible();
  expect(backend.requestsTo('POST /prospect/companies/1/unlock-contacts')).toHaveLength(1);

  await page.getByRole('button', {name: '复制Anna的邮箱'}).click();
  await expect(page.getByText('联系人邮箱已复制到剪贴板')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Anna@alpha.de');
});

test('companies are quoted into a new chat and sent with the question', async ({openBook, backend}) => {
  const page = await openBook();
  await page.getByRole('button', {name: '追问'}).nth(1).click();
  await expect(page.getByRole('heading', {name: '新对话'})).toBeVisible();
  await expect(shownNames(page)).toHaveText(['Alpha']);
  expect(backend.requestsTo(reads)).toEqual([]);
  expect(backend.requestsTo('POST /chats')).toEqual([]);

  await questionField(page).fill('比较这两家的信用');
  await button(page, '返回').click();
  await tab(page, '潜客').click();
  await button(page, '追问').first().click();
  await expect(shownNames(page)).toHaveText(['Alpha', 'Beta']);
  await button(page, '发送').click();
  const {body} = await backend.waitForRequest('POST /chats/:id/messages', {since: 0});
  expect(body).toMatchObject({message: '比较这两家的信用', quotes: [{id: 1}, {id: 2}]});
  expect(backend.requestsTo('POST /chats')).toHaveLength(1);
});

test('tags filter the list and change everywhere at once', async ({openBook, backend, book}) => {
  const page = await openBook();
  const chips = page.getByRole('button', {name: /^(全部潜客|重点|北京|上海|A类)$/});
  await expect(chips).toHaveText(['全部潜客', '重点', '北京', '上海', 'A类']);
  await chips.nth(2).click();
  await expect(shownNames(page)).toHaveText(['Beta']);

  await page.getByRole('button', {name: '管理标签'}).click();
  await expect(page.getByRole('button', {name: /^删除/})).toHaveCount(3);
  backend.reply('PUT /prospect/tags/1', ({body}) => {
    const renamed = {...book.tags[0]!, ...(body as {name: string})};
    book.tags = [renamed, ...book.tags.slice(1)];
    book.companies[0]!.tags = [renamed];
    return {json: {data: renamed}};
  });
  backend.fail('PUT /prospect/tags/1', {times: 1, json: {error: '标签已存在'}});
  await page.getByRole('button', {name: '重命名重点'}).click();
  await page.getByPlaceholder('标签名称').fill(' 重要 ');
  await page.keyboard.press('Enter');
  await expect(page.getByText('标签已存在')).toBeVisible();
  await expect(page.getByPlaceholder('标签名称')).toHaveValue(' 重要 ');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', {name: '重命名重要'})).toBeVisible();
  expect(backend.requestsTo('PUT /prospect/tags/1').at(-1)?.body).toEqual({name: '重要', sort_order: 1});

  backend.reply('DELETE /prospect/tags/4', () => {
    book.tags = book.tags.filter(({id}) => id !== 4);
    book.companies[1]!.tags = [];
    return {status: 204};
  });
  await page.getByRole('button', {name: '删除北京'}).click();
  await expect(page.getByText('确定删除标签「北京」？1 个潜客将失去该标签。')).toBeVisible();
  await page.getByRole('button', {name: '删除', exact: true}).click();
  await expect(page.getByRole('button', {name: '删除北京'})).toHaveCount(0);

  backend.clearRequests();
  await page.getByRole('button', {name: '返回'}).filter({visible: true}).click();
  await expect(shownNames(page)).toHaveCount(4);
  await expect(text(page, '重要')).toHaveCount(2);
  await expect(text(page, '北京')).toHaveCount(0);
  expect(backend.requestsTo('GET /prospect/*')).toEqual([]);
});

test('batch mode selects by touching anything on a card', async ({openBook, backend}) => {
  const page = await openBook();
  await page.getByText('批量操作').click();
  // By force: what lies there lets the touch through to its row.
  await page.getByText('Beta', {exact: true}).click({force: true});
  await page.getByText('alpha.de').click({force: true});
  await expect(page.getByText('已选择 2')).toBeVisible();
  expect(page.context().pages()).toHaveLength(1);

  backend.reply('GET /prospect/companies/export', {text: 'xlsx'});
  const slow = backend.hold('GET /prospect/companies/export');
  const download = page.waitForEvent('download');
  await page.getByRole('button', {name: '导出'}).click();
  await expect(page.getByRole('button', {name: '导出'}).getByRole('progressbar')).toBeVisible();
  slow.release();
  expect((await download).suggestedFilename()).toBe('prospect-companies.xlsx');
  expect(backend.requestsTo('GET /prospect/companies/export')[0]?.query).toEqual({company_basic_ids: '2,1'});

  // What is picked stays so when the filter hides it, but nobody asks about what he doesn't see.
  await page.getByRole('button', {name: '重点', exact: true}).click();
  await expect(shownNames(page)).toHaveText(['Alpha']);
  await expect(page.getByText('1 家未显示')).toBeVisible();
  await page.getByRole('button', {name: '追问'}).first().click();
  await expect(questionField(page)).toBeVisible();
  await expect(shownNames(page)).toHaveText(['Alpha']);
});

test('a question about a selection is about those that are ticked now', async ({
  openSignedIn,
  backend,
  book,
}) => {
  for (const id of [5, 6, 7, 8])
    book.companies.push({...book.companies[1]!, id, display_name: `Firma ${id}`});
  const page = await openSignedIn();
  await openTab(page, '潜客');
  await page.getByText('批量操作').click();
  await page.getByText('全选').click();
  await expect(page.getByText('已选择 8')).toBeVisible();
  await button(page, '追问').click();
  await button(page, '移除引用 Alpha').click();

  await button(page, '返回').click();
  await tab(page, '潜客').click();
  await page.getByRole('checkbox', {name: 'Beta'}).click();
  await expect(page.getByText('已选择 7')).toBeVisible();
  await button(page, '追问').click();
  await ask(page, '比较这几家的信用');
  const {body} = await backend.waitForRequest('POST /chats/:id/messages', {since: 0});
  const {quotes} = body as {quotes: {id: number}[]};
  expect(quotes.map(({id}) => id).sort()).toEqual([1, 3, 4, 5, 6, 7, 8]);
});

test('a prospect list opens from its chat, and questions go back there', async ({
  openBook,
  backend,
  book,
}) => {
  const page = await openBook();
  await page.getByRole('tab', {name: '对话'}).click();
  await text(page, '阀门').first().click();
  backend.clearRequests();
  await page.getByRole('button', {name: '打开潜客列表'}).click();
  await expect(page.getByRole('heading', {name: '阀门'})).toBeVisible();
  await expect(shownNames(page)).toHaveText(['Beta', 'Alpha']);
  expect(backend.requestsTo('GET /prospect/companies').map(({query}) => query.chat_card_id)).toEqual(['31']);

  await page.getByRole('button', {name: '追问'}).filter({visible: true}).first().click();
  await expect(questionField(page)).toBeVisible();
  await expect(shownNames(page)).toHaveText(['Beta']);
  const whom = {message: '报给谁？', options: [{label: '采购', value: 0}]};
  backend.scriptAnswer('any', {steps: [{event: {type: 'interrupt', v: whom}}]});
  await ask(page, '报价');
  await backend.waitForRequest(`POST /chats/${book.chatId}/messages`, {since: 0});
  expect(backend.requestsTo('POST /chats')).toEqual([]);
  // The whole book is back, read once.
  const loads = backend.requestsTo('GET /prospect/companies').map(({query}) => query.chat_card_id);
  expect(loads).toEqual(['31', undefined]);

  // More can be asked for only once the assistant has its answer, which the list covers.
  await expect(text(page, '报给谁？')).toBeVisible();
  await page.getByRole('button', {name: '打开潜客列表'}).click();
  await text(page, '获取更多客户').click();
  await expect(text(page, '报给谁？')).toBeInViewport();
  await expect(questionField(page)).toHaveValue(/^帮我获取更多客户：./);
});
