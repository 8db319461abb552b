import {Random} from '../market/random.ts';
import type {State, User} from '../state.ts';
import {HOUR} from '../time.ts';

const SENT = '&XfJT0ZAB-';
const COLORS = ['#4dabf7', '#51cf66', '#ffa94d', '#845ef7', '#f06595'];

const LETTERS: [from: string, address: string, subject: string, text: string][] = [
  [
    'Katrin Brandt',
    'katrin.brandt@nordwind-armaturen.example',
    'RE: Quotation DN50 ball valves',
    'Dear Mr. Lin,\n\nthank you for the quotation. Could you add the price for the version with locking device?\n\nBest regards\nKatrin Brandt',
  ],
  [
    'Michael Harding',
    'm.harding@ironwood-flow.example',
    'Butterfly valves, 120 pcs',
    'Hi Lin,\n\nWe have a water plant project in Tulsa and need 120 butterfly valves by March. Can you make it?\n\nMichael',
  ],
  [
    'Ocean Bridge Logistics',
    'booking@oceanbridge.example',
    'Booking confirmation NGB to HAM',
    'Your booking is confirmed. Cut-off is Thursday 18:00, vessel leaves on Saturday.',
  ],
  [
    'Faisal Al-Harbi',
    'faisal@rimal-alsharq.example',
    'SABER certificate',
    'Dear Lin,\n\nplease send the SABER certificate before shipment, customs will ask for it.\n\nRegards\nFaisal',
  ],
  [
    'Giulia Ferretti',
    'giulia@valdoro-valvole.example',
    'Campioni ricevuti / samples received',
    'Hello,\n\nthe samples arrived today, the surface finish is very good. We will call you on Monday.\n\nGiulia',
  ],
  [
    'Linh Nguyen',
    'linh.nguyen@song-lam.example',
    'Form E for last shipment',
    'Hi, the Form E shows a different invoice number. Can you correct it today?\n\nThanks, Linh',
  ],
];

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

export function seedMail(state: State, user: User): void {
  const account = state.mailAccounts.insert({
    user_id: user.user_id,
    email: user.email,
    email_provider_id: 1,
    folders: [
      {name: 'INBOX', selectable: true},
      {name: SENT, selectable: true},
      {name: '&g0l6P3ux-', selectable: true},
      {name: '&XfJSIJZk-', selectable: true},
    ],
  });
  const random = new Random('mail');
  for (let at = 0; at < 42; at++) {
    const [name, from_email, subject, body] = random.pick(LETTERS);
    const isSent = at % 4 === 3;
    const html = body.split('\n\n').map(part => `<p>${part.replace(/\n/g, '<br>')}</p>`);
    state.mails.insert({
      account_id: account.id,
      folder: isSent ? SENT : 'INBOX',
      from: isSent ? `"${user.nickname}" <${user.email}>` : `"${name}" <${from_email}>`,
      from_email: isSent ? user.email : from_email,
      from_avatar: {color: random.pick(COLORS)},
      subject: isSent ? `Re: ${subject}` : subject,
      preview: body.replace(/\s+/g, ' ').slice(0, 90),
      date: mailDate(Date.now() - (at * 7 + 1) * HOUR),
      is_seen: at > 4,
      body_text: body,
      body_html: html.join(''),
      attachments:
        at % 5 === 0
          ? [
              {
                filename: '规格清单.csv',
                content_type: 'text/csv',
                content: Buffer.from('\ufeff型号,数量\nDN50 球阀,120\nDN80 蝶阀,60\n'),
              },
            ]
          : [],
    });
  }
}
