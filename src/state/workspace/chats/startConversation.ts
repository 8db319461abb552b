import type {AuthData} from '@/core/session/types';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import type {Conversation} from '../types';
import {createConversation, readConversations, type NewConversation} from './conversationRequests';

/** Whose request for a new chat got no answer. The chat may exist all the same, and is looked for at the next try. */
const UNANSWERED_KEY = 'unanswered_chat';
const STORED: StorageOptions = {namespace: 'user', type: 'local'};

/** Without room on the device, such a chat is only not found again. */
async function noteUnanswered(userId: string | undefined): Promise<void> {
  const storage = getGlobalStorageManager();
  await (userId ? storage.set(UNANSWERED_KEY, userId, STORED) : storage.remove(UNANSWERED_KEY, STORED)).catch(
    (error: unknown) => console.error('[Chat] Failed to note a new chat:', error),
  );
}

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
  const unansweredFor = await getGlobalStorageManager()
    .get(UNANSWERED_KEY, STORED)
    .catch(() => undefined);
  const isRepeated = session !== null && session.userId === unansweredFor;
  let found = isRepeated ? await findUnused(chat.name, session) : undefined;
  if (!found) {
    await noteUnanswered(session?.userId);
    const {status, data, noAnswer} = await createConversation(chat, session?.accessToken);
    found = noAnswer && session ? await findUnused(chat.name, session) : undefined;
    if (noAnswer && !found) return undefined;
    found ??= status === 201 ? data?.data : undefined;
  }
  await noteUnanswered(undefined);
  return found;
}
