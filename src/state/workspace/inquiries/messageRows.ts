import type {SessionMessage} from '@/onetalk/protocol';
import type {InquirerMessage} from '@/api/inquirers';
import {keepIfSame} from '@/core/sameValue';
import type {Reply} from './keptReplies';
import type {InquiryMessage, PendingInquiryMessage} from './types';

/** The same for a message that the page shows and for its stored record. */
export const messageKeyOf = ({ali_message_id, id}: InquiryMessage): string => ali_message_id || String(id);

/** Not a picture that an earlier run of the app has left: its bytes went with that. */
export const canBeSent = ({content, url_list}: InquiryMessage): boolean =>
  Boolean(content || url_list?.length);

/** The form in which a message of the page shows. */
export const shownFormOf = (message: SessionMessage): InquirerMessage => ({
  id: 0,
  inquirer_id: 0,
  ali_message_id: message.messageId || `${message.role} ${message.time}`,
  type: message.role,
  timestamp: message.time,
  name: message.name,
  content: message.content,
  content_type: message.contentType,
  url_list: message.urls ?? [],
  translated_content: message.translatedContent,
  content_payload: message.contentPayload ?? null,
});

/** The form in which a reply shows until the page shows it. */
export function copyOf(
  {at, text, isPicture}: Reply,
  inquirerId: number,
  status: PendingInquiryMessage['_status'],
  picture?: string,
): PendingInquiryMessage {
  const time = new Date(at).toISOString();
  return {
    id: -at,
    inquirer_id: inquirerId,
    type: 'SELLER',
    content: text,
    created_at: time,
    updated_at: time,
    timestamp: String(at),
    ...(status && {_status: status}),
    // As no two have the same time, nothing else need differ.
    _tempId: `temp_${at}_${at.toString(36)}`,
    ...(isPicture && {content_type: 'image'}),
    ...(picture && {url_list: [picture]}),
  };
}

const timeOf = (message: InquiryMessage | undefined) => Number(message?.timestamp) || 0;

/**
 * Both are stretches of one conversation, the oldest first. Where they overlap, the second one's word counts: what it
 * lacks there is gone, or has another id by now. Where they don't meet, there is a hole between them, and the newer one
 * shows.
 */
export function joinMessages(held: InquiryMessage[], news: InquiryMessage[]): InquiryMessage[] {
  const places = new Map(held.map((message, place) => [messageKeyOf(message), place]));
  const met = news.flatMap(message => places.get(messageKeyOf(message)) ?? []);
  const [first, last] = [met[0], met.at(-1)];
  if (first === undefined || last === undefined) {
    return news.length > 0 && timeOf(news.at(-1)) >= timeOf(held.at(-1)) ? news : held;
  }
  const known = new Set(met);
  const goesOn = !places.has(messageKeyOf(news.at(-1)!));
  const isMissing = (_message: InquiryMessage, place: number) => !known.has(place);
  return [
    ...held.filter((message, place) => place < first && isMissing(message, place)),
    ...news.map(message => keepIfSame(message, held[places.get(messageKeyOf(message)) ?? -1] ?? message)),
    ...held.filter((message, place) => !goesOn && place > last && isMissing(message, place)),
  ];
}
