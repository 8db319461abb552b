import type {MailAccount, User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {HOUR} from '../data/time.ts';
import {RECEIVED, routineLetter, type Letter} from './letters.ts';

const INBOX = 'INBOX';
const SENT = '&XfJT0ZAB-';

/** In IMAP's coding: 已发送, 草稿箱, 已删除, and 其他文件夹, which only holds other folders. */
const FOLDERS = [
  ...[INBOX, SENT, '&g0l6P3ux-', '&XfJSIJZk-'].map(name => ({name, selectable: true})),
  {name: '&UXZO1mWHTvZZOQ-', selectable: false},
];

const UNREAD = 4;
const HOURS_BETWEEN = 7;

/** A time as mail servers give it, in China's zone. */
function mailDate(ms: number): string {
  return new Date(ms + 8 * HOUR).toISOString().replace(/\.\d+Z$/, '+08:00');
}

export function seedMailProviders(state: State): void {
  state.mailProviders.push(
    {id: 1, name: '腾讯企业邮箱'},
    {id: 2, name: '阿里企业邮箱'},
    {id: 3, name: '网易企业邮箱'},
    {id: 4, name: 'QQ 邮箱'},
  );
}

function previewOf({body_text, body_html = ''}: Letter): string {
  const words = body_text ?? body_html.replace(/<script>.*<\/script>|<[^>]*>/g, ' ');
  return words.replace(/\s+/g, ' ').trim().slice(0, 90);
}

const routine = (count: number, first = 0) =>
  Array.from({length: count}, (_, at) => routineLetter(first + at));
const NEW_MAILBOX = [...RECEIVED, ...routine(14)];

/** What the mail server would hold for a mailbox: the mails that were received, and some answers. */
export function fillMailbox(state: State, user: User, account: MailAccount, received = NEW_MAILBOX): void {
  account.folders = FOLDERS.map(folder => ({...folder}));
  const put = (folder: string, letters: Letter[]) =>
    letters.forEach((letter, at) => {
      const {name, address, ...content} = letter;
      const [sender, from_email] = folder === SENT ? [user.nickname, account.email] : [name, address];
      state.mails.insert({
        ...content,
        account_id: account.id,
        folder,
        from: `"${sender}" <${from_email}>`,
        from_email,
        preview: previewOf(letter),
        date: mailDate(Date.now() - (at * HOURS_BETWEEN + 0.4) * HOUR),
        is_seen: folder === SENT || at >= UNREAD,
      });
    });
  put(INBOX, received);
  const answers = Array.from({length: Math.floor(received.length / 3)}, (_, at) => routineLetter(at, true));
  put(SENT, answers);
}

export function seedMail(state: State, user: User): void {
  const {user_id} = user;
  const [request, ...others] = RECEIVED;
  const own = state.mailAccounts.insert({user_id, email: user.email, email_provider_id: 1});
  fillMailbox(state, user, own, [...others, ...routine(47)]);
  const sales = state.mailAccounts.insert({
    user_id,
    email: 'sales@hengyuan-valve.example',
    email_provider_id: 2,
  });
  fillMailbox(state, user, sales, [request!, ...routine(8, 50)]);
}
