import type {Page} from '@playwright/test';
import {expect, test} from '../phone.ts';
import {button, questionField, shown, tab} from '../steps.ts';

test.use({seed: 'empty'});

const PICTURE = {name: 'valve.png', mimeType: 'image/png', buffer: Buffer.from('picture')};

const openList = (page: Page) => page.getByRole('button', {name: '返回'}).click();
const openChat = (page: Page, name: string) => shown(page, name).click();

async function attach(page: Page) {
  await button(page, '添加附件').click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, '相册').click();
  await (await chooser).setFiles(PICTURE);
  await expect(page.getByLabel('图片上传中')).toHaveCount(0);
}

test('each chat keeps what was put into its composer, through everything else and a new start', async ({
  openSignedIn,
  backend,
}) => {
  const user_id = backend.state.demoUser.user_id;
  for (const name of ['阀门', '水泵']) {
    const {id} = backend.state.chats.insert({user_id, name});
    backend.state.messages.insert({chat_id: id, type: 'USER', message: `${name}问题`});
  }
  const page = await openSignedIn();
  await questionField(page).fill('新问题');

  await openList(page);
  await openChat(page, '阀门');
  await expect(questionField(page)).toHaveValue('');
  await attach(page);
  await questionField(page).fill('甲');
  await button(page, '客户背调').click();
  const preset = '甲\n从多个维度对以下公司进行全面的背景调查：';
  await expect(questionField(page)).toHaveValue(preset);

  await openList(page);
  await openChat(page, '水泵');
  await questionField(page).fill('乙');
  await openList(page);
  await tab(page, '潜客').click();
  await tab(page, '对话').click();

  const expectAll = async () => {
    await openChat(page, '阀门');
    await expect(questionField(page)).toHaveValue(preset);
    await expect(button(page, '移除图片 1')).toBeVisible();
    await openList(page);
    await openChat(page, '水泵');
    await expect(questionField(page)).toHaveValue('乙');
    await expect(button(page, '移除图片 1')).toBeHidden();
    await openList(page);
  };
  await expectAll();
  await page.reload();
  await expect(questionField(page)).toHaveValue('新问题');
  await openList(page);
  await expectAll();

  await openChat(page, '阀门');
  await button(page, '发送').click();
  await expect(questionField(page)).toHaveValue('');
  await expect(() =>
    expect(backend.bodiesTo('POST /chats/:id/messages').at(-1)).toMatchObject({
      message: preset,
      files: [{mime_type: 'image/png'}],
    }),
  ).toPass();
  await expect(button(page, '移除图片 1')).toBeHidden();
  const large = page.getByRole('dialog', {name: '大图'});
  await button(page, '查看图片 1').click();
  await expect(large).toBeVisible();
  await large.getByRole('button', {name: '关闭'}).click();
  await expect(large).toBeHidden();
  await openList(page);
  await openChat(page, '水泵');
  await expect(questionField(page)).toHaveValue('乙');
});
