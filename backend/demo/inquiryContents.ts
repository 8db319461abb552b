import type {InquirerMessage} from '../data/records.ts';
import * as page from '../inbox/contents.ts';
import {INBOX_FILES} from './goods.ts';

/** One message's content twice: as the inbox page draws it, and as the app has stored it from there. */
export interface Said {
  drawn: page.Content;
  stored: Partial<InquirerMessage>;
}

const marker = (address: string, number = 0) => `![IMAGE_${number}](${address})`;

function card(kind: InquirerMessage['content_type'], goods: page.Goods, rows: string[], payload: object) {
  const url_list = [goods.picture];
  const content = rows.join('\n');
  const lines = content.split('\n').filter(Boolean);
  return {
    content_type: kind,
    content,
    url_list,
    content_payload: {cardUrl: goods.address, ...payload, imageUrls: url_list, rows: lines},
  };
}

export const words = (content: string, translated_content?: string): Said => ({
  drawn: page.text(content, translated_content),
  stored: {content, translated_content},
});

export function photo(name: string): Said {
  const address = `${INBOX_FILES}/${name}`;
  return {
    drawn: page.picture(address),
    stored: {content_type: 'image', content: marker(address, 1), url_list: [address]},
  };
}

export function film(name: string, poster: string): Said {
  const content_payload = {videoSrc: `${INBOX_FILES}/${name}`, posterUrl: poster};
  return {
    drawn: page.video(content_payload.videoSrc, poster),
    stored: {content_type: 'video', content: '[VIDEO]', content_payload},
  };
}

export function attachment(fileName: string, fileSize: string): Said {
  const fileUrl = `${INBOX_FILES}/${fileName}`;
  const content_payload = {fileName, fileSize, fileUrl};
  return {
    drawn: page.file(fileName, fileSize, fileUrl),
    stored: {content_type: 'file', content: `[FILE] ${fileName} (${fileSize})`, content_payload},
  };
}

export function inquiry(goods: page.Goods, quantity: string, need: string): Said {
  const rows = ['询盘', marker(goods.picture) + goods.title, `采购数量${quantity}`, `详细需求${need}`];
  return {drawn: page.inquiry(goods, quantity, need), stored: card('inquiry', goods, rows, {})};
}

export function order(goods: page.Goods, orderId: string, details: string[]): Said {
  const ordered = {...goods, address: `https://hengyuan-valve.example/order?orderId=${orderId}`};
  const rows = [marker(goods.picture), goods.title, ...details];
  return {drawn: page.order(ordered, details), stored: card('order', ordered, rows, {orderId})};
}

export function offer(goods: page.Goods, productId: number, price: string): Said {
  const rows = [marker(goods.picture), '商品', '现货', goods.title, price];
  return {
    drawn: page.product(goods, productId, price),
    stored: card('product', goods, rows, {productId: String(productId)}),
  };
}
