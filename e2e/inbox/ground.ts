import {goods, INBOX_FILES} from '../../backend/demo/goods.ts';
import * as content from '../../backend/inbox/contents.ts';
import type {StandConversation, StandMessage, StandState} from '../../backend/inbox/types.ts';

export const ANNA = 'a/1#x';
export const BOB = 'bob';
export const CARL = 'carl';
/** Has 8 messages, and 5 from an earlier seller. */
export const DORA = 'dora';
/** Has only the 5 of an earlier seller. */
export const EMIL = 'emil';
/** Has sent every kind of message, and some that cannot be read. */
export const KIM = 'kim';
const NAMELESS = 'nameless';
/** Has 100 unread messages. */
export const HUGO = 'hugo';
export const GROUP = 'PNM-7';

const START = Date.UTC(2026, 0, 5, 8);
const MINUTE = 60_000;

/** "Anna 1" to "Anna 45", with the ids "anna-1" and so on. The buyer has the odd ones. */
export function talk(name: string, count: number, start = START): StandMessage[] {
  return Array.from({length: count}, (_, at) => ({
    id: `${name}-${at + 1}`.toLowerCase().replaceAll(' ', '-'),
    side: at % 2 === 0 ? 'left' : 'right',
    name: at % 2 === 0 ? name : 'li Wei',
    time: start + at * MINUTE,
    ...content.text(`${name} ${at + 1}`),
  }));
}

const VALVE = goods('ball', 'Ball valve');
const orderAt = (query: string) => ({...VALVE, address: `https://shop.example/order?${query}`});

const KINDS: Record<string, content.Content & Partial<StandMessage>> = {
  text: content.text('DN50\n200 pcs', '早上好'),
  picture: {...content.picture(VALVE.picture), type: '60'},
  video: content.video(`${INBOX_FILES}/test-bench.webm`, VALVE.picture),
  file: content.file('spec.pdf', 2048, `${INBOX_FILES}/spec.pdf`),
  plainFile: content.file('drawing.pdf', '12 KB', `${INBOX_FILES}/drawing.pdf`),
  inquiry: content.inquiry(VALVE, '500 Pieces', 'Dear Sir,\n\nwe need CE ID:ab12'),
  order: content.order(orderAt('orderId=123&x=1'), ['US$ 900']),
  eventOrder: content.order(orderAt('x=1'), ['US$ 70'], 456),
  catalogue: content.catalogue({...VALVE, title: 'Catalogue 2026'}),
  product: content.product(VALVE, 789, 'US$ 1.80'),
  recommendation: content.product(VALVE, 790, 'US$ 2.10', 'product_card_more'),
  otherCard: content.product(VALVE, 791, 'US$ 3.40', 'other'),
  novelty: content.novelty('<canvas></canvas>'),
  noType: {...content.text('No type'), type: undefined},
  brokenJson: {...content.text('Broken'), attributes: {'data-clkinfo': '{"messageId'}},
  noClickInfo: {...content.text('No click info'), attributes: {'data-clkinfo': null}},
  noSide: {...content.text('No side'), side: 'none'},
  empty: content.text(''),
  noTime: {...content.text('No time'), time: undefined},
  bothSides: {...content.text('Both sides'), side: 'both'},
};

function buyer(cid: string, name: string, messages: StandMessage[], company: string): StandConversation {
  const domain = company.split(' ')[0]!.toLowerCase();
  const email = `${name[0]!.toLowerCase()}@${domain}.de`;
  return {
    cid,
    id: `id-${name}`,
    name,
    messages,
    card: {company, email, registered: '2021-03-04', tags: ['高活跃', '回头客'], country: '德国', flag: 'de'},
    activity: {
      summary: {
        productViews: '31',
        validInquiries: '4',
        validRfqs: '-',
        loginDays: '18',
        spamInquiries: '0',
        blacklisted: '1',
      },
      recentSearches: `valves for ${name}`,
      preferredIndustries: '阀门',
      latestProductInquiriesImages: [VALVE.picture],
      totalTransactions: {totalTransactions: '6', totalTransactionVolumeUsd: '48,200', disputes: '2'},
    },
  };
}

const earlier = (name: string) => talk(`${name} before`, 5, START - 60 * MINUTE);

/** The inbox that the walks stand on: 299 rows, all read but Hugo's. From row 12 on they are "c12", "Buyer 12". */
export const GROUND: StandState = {
  seller: {id: 's1', name: 'li Wei'},
  rows: 299,
  conversations: [
    {
      ...buyer(ANNA, 'Anna', talk('Anna', 45), 'Acme GmbH'),
      id: '77',
      tags: [{text: '重点', color: '#ff6600'}],
    },
    buyer(BOB, 'Bob', talk('Bob', 3), 'Bolt AG'),
    buyer(CARL, 'Carl', talk('Carl', 2), 'Cask KG'),
    {...buyer(DORA, 'Dora', talk('Dora', 8), 'Dock GmbH'), transferred: earlier('Dora')},
    {...buyer(EMIL, 'Emil', [], 'Elbe AG'), transferred: earlier('Emil')},
    buyer(
      KIM,
      'Kim',
      Object.entries(KINDS).map(([id, kind], at) => ({
        id,
        side: 'left',
        name: 'Kim',
        time: START + at * MINUTE,
        ...kind,
      })),
      'Kiel KG',
    ),
    {cid: NAMELESS, id: 'id-nameless', messages: talk('Somebody', 1)},
    {cid: HUGO, id: 'id-Hugo', name: 'Hugo', unread: 100, messages: talk('Hugo', 1)},
    {id: 'id-Ida', name: 'Ida', messages: talk('Ida', 1)},
    {
      cid: 'jon',
      id: 'id-Jon',
      name: 'Jon',
      unread: 'new',
      messages: [{...talk('Jon', 1)[0]!, ...content.text('')}],
    },
    {cid: GROUP, id: 'id-group', name: 'Purchasing team', messages: talk('Team', 3)},
  ],
};
