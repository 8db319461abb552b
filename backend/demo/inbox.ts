import {DAY, HOUR, MINUTE} from '../data/time.ts';
import type {BuyerActivity, StandConversation, StandMessage, StandState} from '../inbox/types.ts';
import {BUYERS, type Buyer, type Line} from './buyers.ts';
import {INBOX_FILES} from './goods.ts';

export const SELLER = {id: 'hengyuanvalve', name: 'Lin Xiaozhou'};

/** One moment for the inbox page and for the backend's mirror of it, so that both tell the same times. */
const NOW = Date.now();

/** The last lines are minutes apart, the earlier ones ever further. */
const ageOf = (linesAfter: number) => (linesAfter + 1) * 6 * MINUTE + Math.floor(linesAfter / 3) * 2 * DAY;

const SEARCHES: Record<string, [words: string, picture: string]> = {
  蝶阀: ['wafer butterfly valve, epdm seat valve', 'butterfly'],
  球阀: ['stainless ball valve, npt valve 2 inch', 'ball'],
};

function activityOf({product}: Buyer, at: number): BuyerActivity {
  const [recentSearches, picture] = SEARCHES[product] ?? ['flanged gate valve, check valve pn16', 'gate'];
  const orders = (at * 5 + 7) % 12;
  return {
    summary: {
      productViews: String(128 - at * 13),
      validInquiries: String(9 - at),
      validRfqs: at % 3 === 2 ? '-' : String(3 - (at % 3)),
      loginDays: String(46 - at * 5),
      spamInquiries: '0',
      blacklisted: '0',
    },
    recentSearches,
    preferredIndustries: '阀门, 管件, 泵及配件',
    latestProductInquiriesImages: [`${INBOX_FILES}/${picture}.svg`],
    totalTransactions: {
      totalTransactions: String(orders),
      totalTransactionVolumeUsd: (orders * 4150).toLocaleString('en-US'),
      disputes: String(Math.ceil(orders / 3)),
    },
  };
}

/** Each buyer with all that the page and the mirror have in common. */
export const DEMO_CONVERSATIONS = BUYERS.map((buyer, at) => {
  const cid = `2214${800_100 + at * 37}-hy#11011`;
  const endedAt = NOW - buyer.hoursAgo * HOUR;
  const dated = (lines: Line[], prefix: string, end: number, sellerName = SELLER.name) =>
    lines.map((line, place) => ({
      ...line,
      id: `${cid}-${prefix}${place + 1}`,
      name: line.type === 'BUYER' ? buyer.name : sellerName,
      time: end - ageOf(lines.length - 1 - place),
    }));
  return {
    ...buyer,
    cid,
    endedAt,
    registered: new Date(NOW - (400 + at * 90) * DAY).toISOString().slice(0, 10),
    activity: activityOf(buyer, at),
    lines: dated(buyer.lines, '', endedAt),
    transferred: buyer.transferred && dated(buyer.transferred, 'old', endedAt - 30 * DAY, 'Zhang Min'),
  };
});

type DatedLine = (typeof DEMO_CONVERSATIONS)[number]['lines'][number];

const drawnLine = ({id, type, name, time, drawn}: DatedLine): StandMessage => ({
  id,
  side: type === 'BUYER' ? 'left' : 'right',
  name,
  time,
  ...drawn,
});

const WITH_UNREAD = 2;

/** What the inbox page holds until a test gives it something else. */
export function demoInbox(): StandState {
  const conversations = DEMO_CONVERSATIONS.map(
    (
      {cid, name, company, email, registered, tags, country, flag, activity, lines, transferred},
      at,
    ): StandConversation => ({
      cid,
      id: `buyer${at + 1}`,
      name,
      unread: at < WITH_UNREAD ? 1 : 0,
      tags: tags.includes('回头客') ? [{text: '重点', color: '#ff6600'}] : [],
      card: {company, email, registered, tags, country, flag},
      activity,
      messages: lines.map(drawnLine),
      transferred: transferred?.map(drawnLine),
    }),
  );
  const coming = DEMO_CONVERSATIONS.flatMap(({cid, willWrite}) =>
    willWrite ? [{cid, html: willWrite.drawn.html}] : [],
  );
  return {seller: SELLER, conversations, coming};
}
