import {BUYERS, writeLetters} from '../inbox/letters.ts';
import {layInbox} from '../inbox/standIn.ts';
import {PATIENCE, bubble, openInquirer, replyBox} from '../inbox/steps.ts';
import {expect as expectAtOnce, test} from '../phone.ts';
import {button, leaveFirstChat, shown, tab} from '../steps.ts';

const expect = expectAtOnce.configure(PATIENCE);
test.use({seed: 'empty'});

test('the buyer who is pressed in a chat is open, whoever else was, and gets what is sent', async ({
  page,
  backend,
  openSignedIn,
}) => {
  test.slow();
  writeLetters(backend);
  const inbox = await layInbox(page);
  await openSignedIn();
  await leaveFirstChat(page);
  backend.delay('*', 500);
  for (const [at, {name, cid, last}] of BUYERS.entries()) {
    const other = BUYERS[(at + 1) % BUYERS.length]!.name;
    const openChat = async () => {
      await tab(page, '阿里TM').click();
      await openInquirer(page, other);
      await button(page, '返回').click();
      await tab(page, '对话').click();
      await shown(page, `About ${name}`).click();
    };
    const expectOpen = async () => {
      await expect(button(page, `${name} 客户信息`)).toBeVisible();
      await expect(bubble(page, last)).toBeVisible();
    };

    await openChat();
    await button(page, '填到客户对话框').click();
    await expect(replyBox(page)).toHaveValue(`Dear ${name}`);
    await button(page, '发送').click();
    await expect.poll(async () => (await inbox.log()).at(-1)).toEqual({cid, text: `Dear ${name}`});
    await expectOpen();
    await button(page, '返回').click();

    await openChat();
    await button(page, '已关联阿里TM').click();
    await shown(page, name).click();
    await expectOpen();
    // That conversation lies over the chat's own screens.
    for (const _screen of ['conversation', 'information', 'chat']) await button(page, '返回').click();
  }
});
