import {resultOf, type ClientResult} from './results';
import {send} from './send';

export type MessageRating = 'LIKE' | 'DISLIKE';
export type RatingTag = 'INCOMPLETE' | 'FAKE' | 'UNHELPFUL' | 'OTHER';

export interface NewRating {
  type: MessageRating;
  tag: RatingTag;
  description?: string;
}

/** Only status 200 counts as taken. */
export async function sendRating(path: string, body: object): Promise<ClientResult> {
  const {status, error} = await send({method: 'POST', path, body});
  return status === 200 && !error ? {success: true} : {success: false, error};
}

/** Rates an answer. */
export const rateMessage = (body: NewRating & {message_id: number}): Promise<ClientResult> =>
  sendRating('/feedbacks/message', body);

export function deleteMessages(chatId: number, messageIds: readonly string[]): Promise<ClientResult> {
  const path = `/chats/${encodeURIComponent(chatId)}/messages`;
  const request = {method: 'DELETE', path, query: {message_ids: messageIds}} as const;
  return resultOf('请稍后重试', request, () => undefined);
}
