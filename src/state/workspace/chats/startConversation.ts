import {emitCrossPlatformEvent} from '@/core/eventBus';
import type {AuthData} from '@/core/session/types';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {isChatHeld, unsentQuestions} from '@/state/chat/chatStore';
import {NEW_CHAT} from '@/state/chat/messages/messageRecords';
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

async function findUnanswered(name: string | undefined, session: AuthData | null) {
  const unansweredFor = await getGlobalStorageManager()
    .get(UNANSWERED_KEY, STORED)
    .catch(() => undefined);
  return session && session.userId === unansweredFor ? findUnused(name, session) : undefined;
}

let hasTidied: Promise<unknown> = Promise.resolve();

/**
 * The app was closed before it heard of the chat for a first question. The question stands in the composer again,
 * and the next run takes its empty chat away.
 */
export function tidyUnanswered(name: string, session: AuthData): void {
  const tidy = async () => {
    const chat = await findUnanswered(name, session);
    // Another tab may be about to ask in it.
    if (!chat || (await isChatHeld(chat.id)) || (await unsentQuestions.isAskedElsewhere(NEW_CHAT))) return;
    await noteUnanswered(undefined);
    emitCrossPlatformEvent('chat:firstQuestionRefused', {chatId: chat.id});
  };
  hasTidied = tidy();
}

/**
 * Creates a chat. One of which only the answer was lost is found, now or at the next try. Gives nothing after a
 * failure.
 */
export async function startConversation(
  chat: NewConversation,
  session: AuthData | null,
): Promise<Conversation | undefined> {
  // What is being taken away must not be found here, nor a new chat be taken for it.
  await hasTidied;
  let found = await findUnanswered(chat.name, session);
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
