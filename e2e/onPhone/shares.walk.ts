import {openProfile} from '../fixtures.ts';
import {expect, test} from '../phone.ts';
import {button, leaveFirstChat} from '../steps.ts';

test('a buyer gets what was chosen for him, by link and as a picture', async ({
  openSignedIn,
  backend,
  browser,
}) => {
  const {state} = backend;
  const chat_id = state.chats.insert({name: '报价', user_id: state.demoUser.user_id}).id;
  const card = {id: 17, title: '德国买家', status: '已完成'};
  state.messages.insert({chat_id, type: 'USER', message: '成本 3.2，最低 4.5，帮我给 Anna 报价，先报 5.8'});
  state.messages.insert({
    chat_id,
    type: 'SYSTEM',
    message: 'Dear Anna, our price is **USD 5.80**.\n\n'.repeat(40),
    status: '核算\n::利润 81%\n+++',
    total_points: 50,
    interrupts: [{message: '还要报哪个型号？', options: [{label: '法兰', value: 1}], allow_text_input: true}],
    actions: [
      {index: 99999, type: 'chat_card', card},
      {index: 99999, type: 'report', key: 'u/1/anna.md', name: 'Anna 背调.md'},
    ].map(action => JSON.stringify(action)),
  });
  const page = await openSignedIn();
  await leaveFirstChat(page);
  await page.getByText('报价', {exact: true}).click();
  await button(page, '收起思考内容').first().click();

  // He sees in time that his own figures would go along.
  await button(page, '分享').last().click();
  await button(page, '创建分享链接').click();
  await expect(page.getByRole('listitem').filter({hasText: '成本 3.2'})).toBeVisible();
  await button(page, '关闭').click();

  await button(page, '分享').last().click();
  // Now a press on what the assistant offers picks the answer that holds it, and buys nothing.
  for (const count of [1, 2]) {
    await page.getByText('法兰').click({force: true});
    await expect(page.getByText(`已选择${count}条消息`)).toBeVisible();
  }
  await page.getByRole('checkbox', {name: /成本 3.2/}).click();
  await button(page, '创建分享链接').click();
  const dialog = page.getByRole('dialog', {name: '分享链接已生成'});
  await expect(dialog.getByRole('listitem')).toHaveText([/^回答 Dear Anna, our price is USD 5.80/]);
  await expect(dialog.getByText(/客户列表.*无法打开/)).toBeVisible();
  await expect(dialog.getByText(/报告.*对方可以打开/)).toBeVisible();
  await button(page, '复制链接').click();
  const link = await page.evaluate(() => navigator.clipboard.readText());

  const buyer = await openProfile(browser, {viewport: {width: 390, height: 844}, hasTouch: true});
  const visit = await buyer.newPage();
  await visit.goto(link);
  await expect(visit.getByText('USD 5.80').first()).toBeVisible();
  await expect(button(visit, '展开思考内容')).toBeVisible();
  for (const secret of [/成本/, /利润/, '50']) await expect(visit.getByText(secret)).toHaveCount(0);
  // Only he can answer the assistant.
  await expect(visit.getByText('还要报哪个型号？')).toBeVisible();
  await expect(visit.getByText('确认')).toHaveCount(0);

  await button(page, '分享').last().click();
  await page.getByRole('checkbox', {name: /成本 3.2/}).click();
  await button(page, '分享图片').click();
  const picture = page.locator('#qm-share-image-capture-host');
  await expect(picture).toHaveText(/^20\d\d\/\d\d\/\d\d \d\d:.*USD 5.80/);
  await expect(picture).not.toHaveText(/成本|利润|确认/);
  await expect(page.getByRole('dialog', {name: '分享图片预览'}).getByRole('listitem')).toHaveText([
    /^回答 Dear Anna/,
  ]);
});
