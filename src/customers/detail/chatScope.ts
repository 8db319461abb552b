import type {ChatId} from '@/state/chat/types';

const NO_CHATS = new Set(['', 'new', '-1', '0']);

/** Whether the value names a chat, and not the placeholder of a new one. */
export const isValidSelectedChatId = (chatId: ChatId | null | undefined): chatId is ChatId =>
  typeof chatId === 'number'
    ? Number.isFinite(chatId) && chatId > 0
    : typeof chatId === 'string' && !NO_CHATS.has(chatId.trim());
