import type {InquiryMessage} from '@/state/workspace/inquiries/types';

const SHOWN = [
  'id',
  'content',
  'type',
  'timestamp',
  '_status',
  'name',
  'content_type',
  'translated_content',
] as const;

// Entry by entry, never as one JSON text: a picture on its way is an address of megabytes.
const isSameList = (one?: readonly string[], other?: readonly string[]) =>
  one?.length === other?.length && (one ?? []).every((entry, place) => entry === other?.[place]);

/** Whether two records draw the same bubble. */
export const isSameMessage = (one: InquiryMessage, other: InquiryMessage): boolean =>
  one === other ||
  (SHOWN.every(name => one[name] === other[name]) &&
    isSameList(one.url_list, other.url_list) &&
    JSON.stringify(one.content_payload) === JSON.stringify(other.content_payload));
