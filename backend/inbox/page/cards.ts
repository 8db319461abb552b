import {escapeHtml, image} from '../contents.ts';
import type {BuyerActivity, BuyerCard} from '../types.ts';
import {element} from './dom.ts';
import {conversationIn} from './opening.ts';
import {keepDrawn, options, shows} from './state.ts';

function customerCard({company, email, registered, tags, country}: BuyerCard): string {
  const fields = [
    ['公司名称', 'Company Name', escapeHtml(company)],
    ['邮箱', 'Email', '--'],
    ['邮箱', 'Email Address', escapeHtml(email)],
    ['注册时间', 'Registration Time', registered],
    ['买家标签', 'Buyer Tags', tags.map(tag => `<span>${escapeHtml(tag)}</span>`).join(' ')],
  ];
  const isEnglish = options().variant === 'card';
  const items = fields.map(([chinese, english, value]) =>
    isEnglish
      ? `<div data-field="${english}"><i class="form-item-label">${english}</i><b class="form-item-value">${value}</b></div>`
      : `<div class="base-information-form-item"><i class="label">${chinese}</i><b class="content">${value}</b></div>`,
  );
  return `<div ${isEnglish ? 'id="customer-info-section"' : 'class="customer-info-card"'}>
    ${items.join('')}<span class="country-flag-label">${escapeHtml(country)}</span></div>`;
}

const CARD = 'alicrm-customer-behavioral-card';

function behaviourCard({summary, totalTransactions: totals, ...recent}: BuyerActivity): string {
  const count = (name: string, label: string, value: string) =>
    `<div class="${name}"><i>${label}</i><b class="count">${value}</b></div>`;
  const block = (name: string, label: string, inner: string) =>
    `<div class="${CARD}-${name}"><i>${label}</i><div class="content">${inner}</div></div>`;
  return `<div class="${CARD}"><div class="${CARD}-last-behavior">
    <div class="${CARD}-last-behavior-count-content-item">
      ${count('product-visit', '产品浏览数', summary.productViews)}
      ${count('inquiries-count', '有效询盘数', summary.validInquiries)}
      ${count('availble-rfq', '有效 RFQ 数', summary.validRfqs)}</div>
    <div class="${CARD}-last-behavior-count-content-item">
      ${count('landing-days', '登录天数', summary.loginDays)}
      ${count('trash-inquires', '垃圾询盘数', summary.spamInquiries)}
      ${count('add-blacklist', '被加为黑名单数', summary.blacklisted)}</div>
    <div class="${CARD}-last-behavior-secondary-container">
      ${block('recent-behavior-search', '最近搜索词', escapeHtml(recent.recentSearches))}
      ${block('purchase-industry', '最常采购行业', escapeHtml(recent.preferredIndustries))}
      ${block('recent-inquries', '最近询盘产品', ['', ...recent.latestProductInquiriesImages].map(image).join(''))}
      <div class="${CARD}-total-business">
        ${count('item indicator', '订单总数', totals.totalTransactions)}
        ${count('item indicator', '订单总金额', totals.totalTransactionVolumeUsd)}
        ${count('item indicator', '交易供应商数', totals.disputes)}</div>
    </div></div></div>`;
}

export function buyerCards(): HTMLElement {
  const side = element('<aside></aside>');
  keepDrawn(() => {
    const card = shows('card') && conversationIn('card')?.card;
    const activity = shows('behaviour') && conversationIn('behaviour')?.activity;
    side.innerHTML = (card ? customerCard(card) : '') + (activity ? behaviourCard(activity) : '');
  });
  return side;
}
