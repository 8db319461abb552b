import type {Page} from '@playwright/test';
import {expect as expectAtOnce, test} from '../desktop.ts';
import {BUYERS, writeLetters, type Buyer} from '../inbox/letters.ts';
import {layInbox} from '../inbox/standIn.ts';
import {PATIENCE, bubble, inquirerRow, openInquirer, replyBox} from '../inbox/steps.ts';
import {button, shown} from '../steps.ts';

const expect = expectAtOnce.configure(PATIENCE);
test.use({seed: 'empty'});

async function expectOpen(page: Page, {name, last}: Buyer) {
  await expect(page.getByRole('heading', {name, exact: true})).toBeVisible();
  await expect(bubble(page, last)).toBeVisible();
}
const openChat = (page: Page, name: string) => shown(page, `About ${name}`).first().click();

for (const delay of [0, 1000]) {
  test(`what is pressed is open, whoever else was, and gets what is sent (backend ${delay} ms late)`, async ({
    page,
    backend,
    openSignedIn,
  }) => {
    test.slow();
    writeLetters(backend);
    const inbox = await layInbox(page);
    await openSignedIn('/ali-chat');
    await expect(inquirerRow(page, 'Anna')).toBeVisible();
    if (delay > 0) backend.delay('*', delay);

    for (const [at, buyer] of BUYERS.entries()) {
      const {name, cid} = buyer;
      const other = BUYERS[(at + 1) % BUYERS.length]!;
      await openInquirer(page, other.name);
      await button(page, '对话').click();
      await openChat(page, name);
      await button(page, '填到客户对话框').click();
      await expect(replyBox(page)).toHaveValue(`Dear ${name}`);
      await button(page, '发送').click();
      await expect.poll(async () => (await inbox.log()).at(-1)).toEqual({cid, text: `Dear ${name}`});
      await expectOpen(page, buyer);

      // There and at once back, twice.
      for (const next of [other, buyer]) {
        await inquirerRow(page, next.name).click();
        await button(page, '对话').click();
        await button(page, '阿里TM').click();
        await expectOpen(page, next);
      }

      await openInquirer(page, other.name);
      await button(page, '对话').click();
      await button(page, '已关联阿里TM').click();
      const panel = page.getByRole('complementary', {name: '阿里TM会话'});
      await panel.getByText(name, {exact: true}).click();
      await expectOpen(page, buyer);
    }
  });
}
