import type {AuthData} from '@/core/session/types';
import type {Conversation} from '../types';
import {createConversation, readConversations, type NewConversation} from './conversationRequests';

/** Whose last new chat went unanswered. It may exist all the same. */
let unansweredFor: string | undefined;

async function findUnused(name: string | undefined, {userId, accessToken}: AuthData) {
  const {data} = await readConversations(1, '', accessToken);
  return data?.items.find(
    chat => chat.user_id === userId && chat.name === name && !chat.latest_message && !chat.inquirer_id,
  );
}

/**
 * Creates a chat. One of which only the answer was lost is found, now or at the next try. Gives nothing after a
 * failure.
 */
export async function startConversation(
  chat: NewConversation,
  session: AuthData | null,
): Promise<Conversation | undefined> {
  const isRepeated = session !== null && session.userId === unansweredFor;
  unansweredFor = undefined;
  const unused = isRepeated && (await findUnused(chat.name, session));
  if (unused) return unused;

  const {status, data, noAnswer} = await createConversation(chat, session?.accessToken);
  if (!noAnswer || !session) return status === 201 ? data?.data : undefined;
  const created = await findUnused(chat.name, session);
  if (!created) unansweredFor = session.userId;
  return created;
}
