import {showToast} from '@/core/toast';
import {chatKey} from './messageRecords';
import type {ChatFile, ChatId, ComposerQuote} from './types';

/** What the user asked for and the server never got. */
export type UnsentQuestion = {
  text: string;
  quotes: ComposerQuote[];
  files: ChatFile[];
};

type Listener = {
  /** Some chat has one more. */
  onAdd: () => void;
  /** The server had a question after all that its composer may show. */
  onWithdraw: (question: UnsentQuestion) => void;
};

export type UnsentQuestions = ReturnType<typeof createUnsentQuestions>;

/** Keeps unsent questions with their chat, whose composer shows them, until they are sent or edited away. */
export function createUnsentQuestions() {
  const byChat = new Map<string, UnsentQuestion[]>();
  const listeners = new Set<Listener>();

  function release(chatId: ChatId, question: UnsentQuestion): void {
    const key = chatKey(chatId);
    byChat.set(key, byChat.get(key)?.filter(other => other !== question) ?? []);
  }

  return {
    /** The user is told at once, wherever he is by now. */
    add(chatId: ChatId, question: UnsentQuestion, reason: string): void {
      showToast(reason, 'error');
      const key = chatKey(chatId);
      byChat.set(key, [...(byChat.get(key) ?? []), question]);
      for (const {onAdd} of listeners) onAdd();
    },

    of: (chatId: ChatId): readonly UnsentQuestion[] => byChat.get(chatKey(chatId)) ?? [],
    release,

    withdraw(chatId: ChatId, question: UnsentQuestion): void {
      release(chatId, question);
      for (const {onWithdraw} of listeners) onWithdraw(question);
    },

    subscribe(listener: Listener): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },

    clear: (): void => byChat.clear(),
  };
}
