import type {StandMessage} from './types.ts';

/** What a message holds, in the markup of the real page. */
export type Content = Pick<StandMessage, 'type' | 'html' | 'attributes'>;

export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`);

const json = (value: object) => escapeHtml(JSON.stringify(value));
const rich = (inner: string, kind = '') => `<div class="session-rich-content ${kind}">${inner}</div>`;
const lines = (...all: string[]) => all.map(line => `<div view-name="LinearLayout">${line}</div>`).join('');

export const image = (address: string) => `<img src="${escapeHtml(address)}">`;

const written = (words: string) => escapeHtml(words).replaceAll('\n', '<br>');

export function text(words: string, translation?: string): Content {
  const translated = translation
    ? `<div class="session-translate"><div class="translate-result"><div class="target-content">${escapeHtml(translation)}</div></div></div>`
    : '';
  return {type: 1, html: rich(written(words), 'text') + translated};
}

export const picture = (address: string): Content => ({type: 60, html: rich(image('') + image(address))});

/** Of a kind that came after the app. */
export const novelty = (html: string): Content => ({type: 7001, html});

export const video = (address: string, poster: string): Content => ({
  type: 62,
  html: rich(`<video preload="none" src="${address}" poster="${poster}"></video>`, 'media'),
});

/** A size in bytes comes with the card's data; one in words is only shown. */
export function file(name: string, size: number | string, address: string): Content {
  const query = {downloadUrl: address, fileName: name, fileSize: String(size)};
  const data = typeof size === 'number' ? `data-query="${json(query)}"` : '';
  const shownSize = typeof size === 'number' ? `${Math.ceil(size / 1024)} KB` : size;
  const card = `<div class="im-unify-service-card inquiry-file-item" ${data}>
    <b class="file-name">${name}</b> <span class="file-size">${shownSize}</span>
    <i data-need-attachment-scan="${address}"></i></div>`;
  return {type: 61, html: rich(card, 'media')};
}

export interface Goods {
  title: string;
  picture: string;
  /** Where the card leads. */
  address: string;
}

/** As a browser's own editor leaves it: each line but the first is a block. */
const letter = (words: string) =>
  escapeHtml(words)
    .split('\n')
    .map((line, at) => (at === 0 ? line : `<div>${line}</div>`))
    .join('');

export const inquiry = (goods: Goods, quantity: string, need: string): Content => ({
  type: 50,
  html: rich(
    lines('询盘', image(goods.picture) + goods.title, `采购数量${quantity}`, `详细需求${letter(need)}`),
  ),
  attributes: {'data-expinfo': JSON.stringify({cardUrl: encodeURIComponent(goods.address)})},
});

/** The order's number stands in its address, or else as `clickContentId` in the card. */
export function order(goods: Goods, details: string[], clickContentId?: number): Content {
  const event = clickContentId
    ? `<i class="dx-event-node" data-dx-event-datasource="${json({traceInfo: {clickContentId}})}"></i>`
    : '';
  return {
    type: 59,
    html: rich(lines(image(goods.picture), goods.title, ...details) + event),
    attributes: {'data-original': goods.address},
  };
}

export const catalogue = (goods: Goods): Content => ({
  type: 2008,
  html: rich(lines(image(goods.picture), goods.title)),
});

export function product(
  goods: Goods,
  productId: number,
  price: string,
  name = 'product_card_single',
): Content {
  const info = json({name, productId, cardUrl: goods.address});
  const card = lines(image(goods.picture), '商品', '现货', goods.title, price);
  return {type: 2000, html: rich(`<i data-expinfo="${info}"></i>${card}`)};
}
