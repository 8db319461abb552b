import {escapeHtml} from '../contents.ts';
import type {BuyerActivity, BuyerCard, StandConversation} from '../types.ts';
import {element} from './element.ts';
import {chooses, later, lengthOf, options} from './store.ts';

const CARD = 'alicrm-customer-behavioral-card';

export const cards = element({class: 'cards'});
let customer: HTMLElement | undefined;
let behaviour: HTMLElement | undefined;

function fieldsOf({company, email, registered, tags, country}: BuyerCard): HTMLElement[] {
  const tagItems = tags.map(tag => `<span class="buyer-tag">${escapeHtml(tag)}</span>`).join('');
  const fields: [label: string, english: string, html: string][] = [
    ['公司名称', 'Company Name', escapeHtml(company)],
    ['邮箱', 'Email', '--'],
    ['邮箱', 'Email', escapeHtml(email)],
    ['注册时间', 'Registration Time', escapeHtml(registered)],
    ['买家标签', 'Buyer Tags', tagItems],
  ];
  const isOther = options().variant === 'card';
  const items = fields.map(([label, english, html]) =>
    isOther
      ? element(
          {'data-field': english.replace(' ', '')},
          `<i class="form-item-label">${english}</i><b class="form-item-value">${html}</b>`,
        )
      : element(
          {class: 'base-information-form-item'},
          `<i class="label">${label}</i><b class="content">${html}</b>`,
        ),
  );
  return [...items, element({class: 'country-flag-label'}, escapeHtml(country), 'span')];
}

/** Its fields come one after another. */
function showCustomer(card: BuyerCard, isCurrent: () => boolean) {
  const home = element({
    class: options().variant === 'card' ? 'customer-info-section' : 'customer-info-card',
  });
  customer = home;
  cards.prepend(home);
  const pause = lengthOf('piece') / 6;
  fieldsOf(card).forEach((field, at) => setTimeout(() => isCurrent() && home.append(field), at * pause));
}

const counts = (values: [name: string, caption: string, count: string][]) =>
  values
    .map(
      ([name, caption, count]) =>
        `<div class="${name}">${caption} <b class="count">${escapeHtml(count)}</b></div>`,
    )
    .join('');

function behaviourOf({summary, totalTransactions: total, ...recent}: BuyerActivity): HTMLElement {
  const row = `${CARD}-last-behavior-count-content-item`;
  const pictures = ['', ...recent.latestProductInquiriesImages].map(
    address => `<img src="${escapeHtml(address)}">`,
  );
  const contents = [
    ['recent-behavior-search', escapeHtml(recent.recentSearches)],
    ['purchase-industry', escapeHtml(recent.preferredIndustries)],
    ['recent-inquries', pictures.join('')],
  ].map(([name, html]) => `<div class="${CARD}-${name}"><div class="content">${html}</div></div>`);
  const business: Parameters<typeof counts>[0] = [
    ['item indicator', '交易数', total.totalTransactions],
    ['item indicator', '交易额', total.totalTransactionVolumeUsd],
    ['item indicator', '纠纷', total.disputes],
  ];
  return element(
    {class: CARD},
    `<div class="${CARD}-last-behavior">
    <div class="${row}">${counts([
      ['product-visit', '浏览商品', summary.productViews],
      ['inquiries-count', '有效询盘', summary.validInquiries],
      ['availble-rfq', '有效RFQ', summary.validRfqs],
    ])}</div>
    <div class="${row}">${counts([
      ['landing-days', '登录天数', summary.loginDays],
      ['trash-inquires', '垃圾询盘', summary.spamInquiries],
      ['add-blacklist', '被加黑', summary.blacklisted],
    ])}</div>
    <div class="${CARD}-last-behavior-secondary-container">${contents.join('')}
      <div class="${CARD}-total-business">${counts(business)}</div>
    </div></div>`,
  );
}

/** Each card goes on showing the former buyer until its turn comes. Which one is first varies. */
export function showCards({card, activity}: StandConversation, isCurrent: () => boolean) {
  function renewCustomer() {
    customer?.remove();
    if (card) showCustomer(card, isCurrent);
  }
  function renewBehaviour() {
    behaviour?.remove();
    behaviour = activity && behaviourOf(activity);
    if (behaviour) cards.append(behaviour);
  }
  const [first, second] = chooses('behaviourFirst')
    ? [renewBehaviour, renewCustomer]
    : [renewCustomer, renewBehaviour];
  later('card', () => {
    if (!isCurrent()) return;
    first();
    later('card', () => isCurrent() && second());
  });
}

export function clearCards() {
  cards.replaceChildren();
}
