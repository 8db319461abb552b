import {resultOf, type ClientResult} from './results';
import {send} from './send';

export type MessageRating = 'LIKE' | 'DISLIKE';
export type RatingTag = 'INCOMPLETE' | 'FAKE' | 'UNHELPFUL' | 'OTHER';

interface NewRating {
  message_id: number;
  type: MessageRating;
  tag: RatingTag;
  description?: string;
}

/** Rates an answer. */
export async function rateMessage(body: NewRating): Promise<ClientResult> {
  const {status, error, noAnswer} = await send({method: 'POST', path: '/feedbacks/message', body});
  return status === 200 && !error ? {success: true} : {success: false, error, ...(noAnswer && {noAnswer})};
}

export function deleteMessages(chatId: number, messageIds: readonly string[]): Promise<ClientResult> {
  return resultOf(
    '请稍后重试',
    () =>
      send({
        method: 'DELETE',
        path: `/chats/${encodeURIComponent(chatId)}/messages`,
        query: {message_ids: messageIds},
      }),
    () => undefined,
  );
}
