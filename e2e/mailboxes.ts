import type {Page} from '@playwright/test';
import type {BackendControls} from '../backend/server.ts';

/** a@x.cn is empty. b@x.cn holds "Mail 1" to "Mail <count>", the newest first, all read but one. */
export function addMailboxes({state}: BackendControls, count: number, unread: number) {
  const {user_id} = state.demoUser;
  const folders = [
    {name: 'INBOX', selectable: true},
    {name: 'Hidden', selectable: false},
    {name: '&XfJT0ZAB-', selectable: true},
  ];
  const [a, b] = ['a@x.cn', 'b@x.cn'].map(email => state.mailAccounts.insert({user_id, email, folders}).id);
  const mails = Array.from({length: count}, (_, at) =>
    state.mails.insert({
      account_id: b,
      from: '"Li, Wei" <li@x.cn>',
      subject: `Mail ${at + 1}`,
      body_text: `Text ${at + 1}`,
      date: new Date(Date.UTC(2026, 0, 5) - at * 60_000).toISOString(),
      is_seen: at + 1 !== unread,
    }),
  );
  return {a: String(a), b: String(b), mails};
}

export const pagesAsked = (backend: BackendControls) =>
  backend.requestsTo('GET /email/messages').map(({query}) => query);

export const mailRow = (page: Page, number: number) =>
  page.getByRole('button').filter({has: page.getByText(`Mail ${number}`, {exact: true})});

/** Turns the wheel over the list until the text is drawn. */
export async function wheelTo(page: Page, text: string, x: number) {
  await page.mouse.move(x, 400);
  while (!(await page.getByText(text, {exact: true}).isVisible())) {
    await page.mouse.wheel(0, 500);
    await page.evaluate(() => new Promise(requestAnimationFrame));
  }
}
