import {expect, test} from '../phone.ts';
import {leaveFirstChat} from '../steps.ts';

test.use({seed: 'empty'});

test('a table of 90,000 cells and an address of 30,000 brackets are drawn', async ({
  openSignedIn,
  backend,
}) => {
  const {chats, messages, demoUser} = backend.state;
  const {id: chat_id} = chats.insert({user_id: demoUser.user_id, name: '大表'});
  const table = `${'|a'.repeat(300)}|\n${'|-'.repeat(300)}|\n${'|\n'.repeat(300)}`;
  messages.insert({chat_id, type: 'SYSTEM', message: `https://a.example/${')'.repeat(30_000)}\n\n${table}`});
  const page = await openSignedIn();
  await leaveFirstChat(page);
  await page.getByText('大表').click();

  await expect(page.getByText('显示更多')).toBeAttached();
  await expect(page.getByText('https://a.example/', {exact: true})).toBeAttached();
  const drawn = () => page.locator('*').count();
  const atFirst = await drawn();
  expect(atFirst).toBeLessThan(5000);
  await page.getByText('显示更多').click();
  await expect.poll(drawn).toBeGreaterThan(atFirst + 2000);
});

test('an address that cannot be read gets the page', async ({site}) => {
  for (const path of ['/%E4', '/%00', '/index.html/x']) expect((await fetch(site + path)).status).toBe(200);
});
