import {aText, each, listOf, recordOf} from '@/core/readers';
import type {InquiryMessage} from '@/state/workspace/inquiries/types';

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
  // A line tells what it is by its place, so an odd one stays, empty.
  rows: listOf(line => aText(line) ?? ''),
});

/** A card that the page could not take apart still has its lines in the message's text. */
export const payloadOf = ({content_payload: payload, content}: InquiryMessage): Payload =>
  readPayload(payload) ?? {rows: content.split('\n')};
