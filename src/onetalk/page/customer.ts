import type {CustomerActivity, CustomerCardInfo, SessionDetail} from '../protocol';
import {attributeOf, find, findAll, findFirst, textOf, wait} from './ground/dom';
import {logOf} from './ground/log';
import type {GoOn} from './ground/dispatcher';
import type {Opening} from './ground/memory';
import {selectedRow} from './list/listElements';
import {lookOf} from './list/readRow';
import {hasLeft, isActivityBehind, isCardBehind, isChatBehind, openVisit} from './opening';
import {ACTIVITY, CUSTOMER, CUSTOMER_LABEL, GROUP_MARK} from './selectors';

const normalizeCustomerFieldValue = (text: string) => (/^-{0,2}$/.test(text) ? null : text);

const emptyCard = (): CustomerCardInfo => ({
  companyName: null,
  email: null,
  countryName: null,
  registrationTime: null,
  buyerTags: [],
});

function getCustomerCardInfoFromDOM(): CustomerCardInfo {
  const card = findFirst(CUSTOMER.cards) ?? document;
  const items = CUSTOMER.items.map(selector => findAll(selector, card)).find(found => found.length > 0) ?? [];
  const fields = Object.keys(CUSTOMER_LABEL) as (keyof typeof CUSTOMER_LABEL)[];
  const values: Partial<Record<(typeof fields)[number], string>> = {};

  for (const item of items) {
    const label = CUSTOMER.labels.map(selector => textOf(find(selector, item))).find(Boolean) ?? '';
    const value = normalizeCustomerFieldValue(textOf(findFirst(CUSTOMER.values, item)));
    const field = fields.find(name => !values[name] && CUSTOMER_LABEL[name].test(label));
    if (field && value) values[field] = value;
  }
  return {
    ...emptyCard(),
    ...values,
    countryName: normalizeCustomerFieldValue(textOf(find(CUSTOMER.country))),
    buyerTags: values.buyerTags ? [values.buyerTags] : [],
  };
}

function shownIn(within: Element | undefined, selector: string): string | null {
  const element = within && find(selector, within);
  return element ? textOf(element) : null;
}

function getCustomerActivityInfoFromDOM(): CustomerActivity | null {
  const card = find(ACTIVITY.card);
  const summary = card && find(ACTIVITY.summary, card);
  const [first, second] = summary ? findAll(ACTIVITY.summaryRow, summary) : [];
  const details = summary && find(ACTIVITY.details, summary);
  if (!first || !details) {
    const missing = card ? 'the summary or the details of the behaviour card' : ACTIVITY.card;
    logOf('getCustomerActivityInfoFromDOM').debug('not found:', missing);
    return null;
  }
  const [totalTransactions = null, totalTransactionVolumeUsd = null, disputes = null] = findAll(
    ACTIVITY.total,
    details,
  ).map(total => textOf(find(ACTIVITY.count, total)));
  return {
    summary: {
      productViews: shownIn(first, ACTIVITY.productViews),
      validInquiries: shownIn(first, ACTIVITY.validInquiries),
      validRfqs: shownIn(first, ACTIVITY.validRfqs),
      loginDays: shownIn(second, ACTIVITY.loginDays),
      spamInquiries: shownIn(second, ACTIVITY.spamInquiries),
      blacklisted: shownIn(second, ACTIVITY.blacklisted),
    },
    recentSearches: shownIn(details, ACTIVITY.searches),
    preferredIndustries: shownIn(details, ACTIVITY.industries),
    latestProductInquiriesImages: findAll<HTMLImageElement>(ACTIVITY.inquiryPictures, details)
      .filter(image => attributeOf(image, 'src'))
      .map(image => image.src),
    totalTransactions: {totalTransactions, totalTransactionVolumeUsd, disputes},
  };
}

const isGroup = (cid: string) => cid.includes(GROUP_MARK);

/** A card that is still the former buyer's counts as missing. A group has none. */
export const cardsOf = (opening: Opening): Pick<SessionDetail, 'customerCardInfo' | 'customerActivity'> =>
  isGroup(opening.cid)
    ? {}
    : {
        customerCardInfo: isCardBehind(opening) ? emptyCard() : getCustomerCardInfoFromDOM(),
        customerActivity: isActivityBehind(opening) ? null : getCustomerActivityInfoFromDOM(),
      };

const LOOK_EVERY_MS = 200;
/** Some buyers have no card, or no activity, and nothing on the page says so. */
const LONGEST_WAIT_MS = 25_000;

export async function getCustomerDetailInfo(
  wanted?: {withActivity?: boolean},
  goOn?: GoOn,
): Promise<SessionDetail> {
  const opening = openVisit();
  if (!opening) throw {code: 'DOM_NOT_READY', message: 'Selected session not found'};
  goOn?.();
  const isComing = () =>
    isCardBehind(opening) || (wanted?.withActivity && isActivityBehind(opening)) || isChatBehind(opening);
  for (let waited = 0; waited < LONGEST_WAIT_MS; waited += LOOK_EVERY_MS) {
    if (isGroup(opening.cid) || hasLeft(opening) || !isComing()) break;
    await wait(LOOK_EVERY_MS);
  }
  const row = selectedRow();
  return {...opening.detail, ...(row && lookOf(row)), ...cardsOf(opening)};
}
