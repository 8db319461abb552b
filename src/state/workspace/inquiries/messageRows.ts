import type {SessionMessage} from '@/onetalk/protocol';
import type {InquirerMessage} from '@/api/inquirers';
import type {InquiryMessage} from './types';

/** The same for a message that the page shows and for its stored record. */
export const messageKeyOf = ({ali_message_id, id}: InquiryMessage): string => ali_message_id || String(id);

let lastShownId = 0;

/** The form in which a message shows before the backend has it. */
export const shownFormOf = (message: SessionMessage): InquirerMessage => ({
  id: --lastShownId,
  inquirer_id: 0,
  ali_message_id: message.messageId,
  type: message.role,
  timestamp: message.time,
  name: message.name,
  content: message.content,
  content_type: message.contentType,
  url_list: message.urls ?? [],
  translated_content: message.translatedContent,
  content_payload: message.contentPayload ?? null,
});

const isStored = ({id}: InquiryMessage) => id > 0;
const timeOf = (message: InquiryMessage | undefined) => Number(message?.timestamp) || 0;
const longer = (one: InquiryMessage[], other: InquiryMessage[]) => (one.length > other.length ? one : other);

/** Both are stretches of one conversation without a hole, the oldest first. Nothing where they do not meet. */
function joinStretches(rows: InquiryMessage[], held: InquiryMessage[]): InquiryMessage[] | undefined {
  const places = new Map(held.map((message, place) => [messageKeyOf(message), place]));
  const placeOf = (row: InquiryMessage) => places.get(messageKeyOf(row));
  const isHeld = (row: InquiryMessage) => placeOf(row) !== undefined;
  const first = rows.findIndex(isHeld);
  if (first < 0) return undefined;
  const last = rows.findLastIndex(isHeld);
  const middle = rows.slice(first, last + 1).map(row => {
    const place = placeOf(row);
    return isStored(row) || place === undefined ? row : held[place]!;
  });
  return [
    ...longer(rows.slice(0, first), held.slice(0, placeOf(rows[first]!))),
    ...middle,
    ...longer(rows.slice(last + 1), held.slice(placeOf(rows[last]!)! + 1)),
  ];
}

const compact = ({content}: InquiryMessage) => content.replace(/\s+/g, '');

/** The replies that still have to show as copies. One that went out gives way to the message that it has become. */
function remainingCopies(copies: InquiryMessage[], arrived: readonly InquiryMessage[]): InquiryMessage[] {
  const remaining = [...copies];
  for (const message of arrived) {
    const alike = remaining.filter(copy => message.content && compact(copy) === compact(message));
    const copy =
      alike.find(({_status}) => !_status) ??
      // The page can show it before it has answered, or without ever answering.
      alike[0] ??
      // The page may have set the text its own way. Replies go out in their order.
      remaining.find(({_status}) => !_status);
    if (copy) remaining.splice(remaining.indexOf(copy), 1);
  }
  return remaining;
}

/** Brings messages that were read into those that show. What was read to its end takes the place of older rows that it does not meet. */
export function joinMessages(rows: InquiryMessage[], shown: readonly InquiryMessage[]): InquiryMessage[] {
  const held = shown.filter(({_tempId}) => !_tempId);
  const copies = shown.filter(({_tempId}) => _tempId);
  const known = new Set(held.map(messageKeyOf));
  const isNewer = timeOf(rows.at(-1)) >= timeOf(held.at(-1));
  const joined = joinStretches(rows, held) ?? (rows.length > 0 && isNewer ? rows : held);
  const arrived = joined.filter(row => row.type === 'SELLER' && !known.has(messageKeyOf(row)));
  // What shows first is no news: a copy can't be among it.
  return [...joined, ...(known.size > 0 ? remainingCopies(copies, arrived) : copies)];
}
