import {aText, each, listOf, recordOf} from '@/core/readers';
import type {InquiryMessage} from '@/state/workspace/inquiries/types';
import {withoutImages} from './cardLines';

/** The members of all kinds. The page is somebody else's, so any of them may be missing. */
interface Payload {
  videoSrc?: string;
  fileName?: string;
  fileSize?: string;
  fileUrl?: string;
  cardUrl?: string;
  orderId?: string;
  productId?: string;
  imageUrls?: string[];
  rows?: string[];
}

const readPayload = recordOf<Payload>({
  ...each(aText, 'videoSrc', 'fileName', 'fileSize', 'fileUrl', 'cardUrl', 'orderId', 'productId'),
  imageUrls: listOf(aText),
  rows: listOf(aText),
});

export const payloadOf = ({content_payload: payload}: InquiryMessage): Payload => readPayload(payload) ?? {};

/** All that a card says. The message's own text has the blank lines of the buyer's letter, too. */
export const linesOf = (message: InquiryMessage): string[] =>
  (message.content || payloadOf(message).rows?.join('\n') || '').split('\n').map(line => line.trim());

/** The pictures of a message. */
export const imagesOf = (message: InquiryMessage): string[] =>
  message.url_list?.length ? message.url_list : (payloadOf(message).imageUrls ?? []);

/** All that can be read in a message, each text by itself. */
export function textsOf(message: InquiryMessage): string[] {
  const {orderId} = payloadOf(message);
  return [
    withoutImages(message.content),
    message.translated_content ?? '',
    orderId ? `Order: ${orderId}` : '',
  ];
}
