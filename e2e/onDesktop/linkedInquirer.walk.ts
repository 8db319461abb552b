import {expect, test} from '../desktop.ts';
import {layInbox} from '../inbox/standIn.ts';
import {questionField} from '../steps.ts';

test.use({seed: 'empty'});

test('a wide chat is linked to an inquirer, checks his details, and is unlinked once', async ({
  page,
  openSignedIn,
  backend,
}) => {
  const {state} = backend;
  const chat = state.chats.insert({name: '阀门', user_id: state.demoUser.user_id});
  state.messages.insert({chat_id: chat.id, message: '找阀门客户'});
  await layInbox(page);
  await openSignedIn();
  await page.getByRole('listitem').getByText('阀门', {exact: true}).click();
  await expect.poll(() => state.inquirers.all().length, {timeout: 30_000}).toBeGreaterThan(0);
  const anna = state.inquirers.all().find(({inquirer_name}) => inquirer_name.startsWith('Anna'))!;
  Object.assign(anna, {email: 'anna@alpha.de', company: 'Alpha AG'});

  await page.getByLabel('未关联阿里TM').click();
  const panel = page.getByRole('complementary', {name: '阿里TM会话'});
  await panel.getByLabel('关联阿里TM会话').click();
  await page.getByRole('dialog').getByText(anna.inquirer_name, {exact: true}).click();
  await expect(page.getByText(/^已将当前对话关联到与 Anna/)).toBeVisible();
  await expect(page.getByLabel('已关联阿里TM')).toBeVisible();

  // Each takes the place of the one before.
  for (const [field, value] of [
    ['邮箱', 'anna@alpha.de'],
    ['公司', 'Alpha AG'],
    ['邮箱', 'anna@alpha.de'],
  ]) {
    await panel.getByLabel(`${field} ${value}, 点击查看操作`).click();
    await page.getByText('去背调').click();
    await expect(questionField(page)).toHaveValue(`请对${field}「${value}」进行背调，并给出结论与证据。`);
    await expect(page.getByText('去背调')).toBeHidden();
  }

  const unlinking = backend.hold(({method}) => method === 'DELETE');
  await panel.getByLabel('取消关联').dblclick();
  unlinking.release();
  await expect(panel.getByLabel('关联阿里TM会话')).toBeVisible();
  await expect(page.getByText(/^已解除当前对话与 Anna/)).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(panel).toBeHidden();
});
