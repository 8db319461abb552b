import type {Page} from '@playwright/test';
import {countRedraws, readRedraws, untilAllIsDrawn} from '../../bench/redraws.ts';
import {fillBook} from '../customerBook.ts';
import {turnBackAfter} from '../elsewhere.ts';
import {button, questionField} from '../steps.ts';
import {expect, NARROW, test, WIDE} from '../web.ts';

test.use({seed: 'empty', viewport: {width: 1440, height: 600}});

const list = (page: Page) => page.getByLabel('潜客列表');

async function openDetail(page: Page, name: string) {
  await list(page).getByText(name, {exact: true}).click();
  await page.getByText('详情信息').last().click();
  // Closed again, so that the next card's is the only one.
  await list(page).getByText(name, {exact: true}).click();
}

test('companies, their analysis and a report open side by side with the list', async ({
  page,
  openSignedIn,
  backend,
}) => {
  fillBook(backend);
  backend.reply('GET /storage/v1/object/authenticated/*', {text: '# 背调\n\n报告全文'});
  await page.addInitScript(countRedraws);
  await openSignedIn('/customer');
  const panel = page.getByRole('complementary', {name: '潜客详情'});
  const tabs = panel.getByRole('tab');
  const width = async () => (await panel.boundingBox())?.width;
  const pageWidth = 1440 - (await list(page).boundingBox())!.x;

  await openDetail(page, 'Alpha');
  await expect.poll(width).toBe(Math.floor(pageWidth / 2));
  await expect(tabs).toHaveCount(0);
  await panel.getByText('AI 分析').scrollIntoViewIfNeeded();
  await openDetail(page, 'Beta');
  await expect(tabs).toHaveText(['Alpha', 'Beta']);
  await expect(panel.getByText('公司概况')).toBeInViewport();

  await tabs.first().click();
  await panel.getByText('阀门').click();
  await expect(panel.getByText('去原对话追问')).toBeVisible();
  await panel.getByText('Alpha 背调.md').click();
  await expect(panel.getByText('报告全文')).toBeVisible();
  await expect(tabs).toHaveText(['Alpha', 'Beta', '阀门', 'Alpha 背调.md']);
  backend.reply('GET /storage/v1/object/authenticated/*', {text: '# 背调\n\n第二版'});
  await turnBackAfter(page, 6000);
  await expect(panel.getByText('第二版')).toBeVisible();
  await button(page, '关闭 Alpha 背调.md').click();
  await expect(panel.getByRole('tab', {selected: true})).toHaveText('Alpha');

  await panel.getByRole('separator').hover();
  await page.mouse.down();
  await untilAllIsDrawn(page);
  const before = await readRedraws(page);
  await page.mouse.move(20, 300, {steps: 12});
  await expect.poll(width).toBe(Math.floor(pageWidth * 0.85));
  expect((await readRedraws(page)).cards).toBe(before.cards);
  await page.mouse.up();
  expect(await page.evaluate(() => String(getSelection()))).toBe('');

  await button(page, '关闭面板').click();
  await expect(panel).toHaveCount(0);
  await openDetail(page, 'Beta');
  await expect(panel.getByText('公司概况')).toBeVisible();
  await expect(tabs).toHaveCount(0);
});

test('tags that do not fit filter from a menu, batch mode has a way out, and a card asks in a chat', async ({
  openSignedIn,
  backend,
}) => {
  const {tags} = fillBook(backend);
  for (let id = 10; id < 30; id++) tags.push({id, name: `Großhändler ${id}`, color: '', sort_order: id});
  const page = await openSignedIn('/customer');

  await page.getByText('批量操作').click();
  await page.getByRole('checkbox', {name: 'Alpha'}).click();
  // The window gets its place beside another one.
  for (const size of [NARROW, {width: 1440, height: 600}]) {
    await page.setViewportSize(size);
    await expect(page.getByText('已选择 1')).toBeVisible();
  }
  await button(page, '更多标签').click();
  await button(page, 'Großhändler 29').click();
  await expect(page.getByText('没有潜客带有这个标签')).toBeVisible();
  await page.getByText('退出批量操作').click();
  await page.getByText('显示全部潜客').click();

  await page.getByText('管理标签').click();
  await expect(page.getByText('点击标签重命名')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByText('点击标签重命名')).toBeHidden();

  await list(page).getByText('Alpha', {exact: true}).click();
  await button(page, '详情信息').press('Enter');
  await expect(page.getByText('公司概况')).toBeVisible();
  await page.keyboard.press('Tab');
  await expect(button(page, '关闭面板')).toBeFocused();
  await list(page).getByText('找同类客户').click();
  await expect(questionField(page)).toHaveValue('请帮我寻找与该公司类似的潜在客户');
});

test('a narrow list keeps its tags in one row, and on every card the type and what it is tagged with', async ({
  page,
  openSignedIn,
  backend,
}) => {
  const {companies, tags} = fillBook(backend);
  for (let id = 10; id < 16; id++) tags.push({id, name: `Stufe ${id}`, color: '#ff6b6b', sort_order: id});
  Object.assign(companies[3]!, {
    display_name: 'Ventiltechnik '.repeat(6),
    prospect_type: 'importer',
    industry: 'Armaturen '.repeat(6),
    employees: '1001-5000',
    tags: tags.slice(-3),
  });
  await page.setViewportSize({width: 1024, height: 768});
  await openSignedIn('/customer');
  const top = async () => (await list(page).boundingBox())?.y;
  const before = await top();
  await openDetail(page, 'Beta');
  await expect(button(page, '向右滚动')).toBeVisible();
  await expect(page.getByText('进口商')).toBeInViewport({ratio: 1});
  for (const {name} of tags.slice(-3)) await expect(list(page).getByText(name)).toBeInViewport({ratio: 1});
  expect(await top()).toBe(before);
});

test("a company's own page keeps working when its window grows", async ({page, openSignedIn, backend}) => {
  fillBook(backend);
  backend.reply('GET /storage/v1/object/authenticated/*', {text: '# 背调\n\n报告全文'});
  await page.setViewportSize(NARROW);
  await openSignedIn('/customer');
  await page.getByText('Alpha', {exact: true}).click();
  await page.getByText('详情信息').click();
  await page.setViewportSize(WIDE);

  await button(page, '查看 AI 分析').click();
  await page.getByText('Alpha 背调.md').click();
  await expect(page.getByText('报告全文')).toBeVisible();
  await button(page, '关闭').click();
  await expect(page.getByText('报告全文')).toBeHidden();

  // Whoever asks in the chat that he chose there finds it chosen, but nobody who opens the company anew.
  await page.getByText('去原对话追问').click();
  await expect(questionField(page)).toBeVisible();
  await page.goBack();
  await expect(page.getByText('去原对话追问')).toBeVisible();
  await button(page, '返回').click();
  await page.setViewportSize(NARROW);
  await page.getByText('Alpha', {exact: true}).click();
  await page.getByText('详情信息').click();
  await expect(page.getByText('在新对话追问')).toBeVisible();
});

test('a card far down a long book opens where it stands, also after a look elsewhere', async ({
  openSignedIn,
  backend,
}) => {
  const {user_id} = backend.state.demoUser;
  const companies = Array.from({length: 3000}, (_, at) => ({
    id: at + 1,
    user_id,
    display_name: `Firm ${at + 1}`,
    is_read: true,
  }));
  backend.reply('GET /prospect/companies', {json: {data: companies, total: companies.length}});
  const page = await openSignedIn('/customer');
  await list(page).getByText('Firm 3', {exact: true}).hover();
  await page.mouse.wheel(0, 150_000);
  const name = list(page)
    .getByText(/^Firm \d+$/)
    .nth(15);
  await expect(name).toHaveText(/^Firm \d{4}$/);
  const card = list(page).getByText((await name.textContent())!, {exact: true});
  await card.scrollIntoViewIfNeeded();
  // A list notes its place at rest.
  await page.waitForTimeout(300);
  const before = await card.boundingBox();
  await button(page, '文件').click();
  await expect(list(page)).toBeHidden();
  await button(page, '潜客').click();
  await expect.poll(() => card.boundingBox()).toEqual(before);
  await card.click();
  await expect(list(page).getByText('关键联系人', {exact: true})).toBeVisible();
  await page.waitForTimeout(500);
  expect(await card.boundingBox()).toEqual(before);
});
