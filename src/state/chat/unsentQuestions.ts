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
  /** Some question waits to be taken. */
  onAdd: () => void;
  /** The server had a question after all that was taken from here. */
  onWithdraw: (question: UnsentQuestion) => void;
};

export type UnsentQuestions = ReturnType<typeof createUnsentQuestions>;

/** Keeps unsent questions until the composer of their chat takes them back. */
export function createUnsentQuestions() {
  const byChat = new Map<string, UnsentQuestion[]>();
  const listeners = new Set<Listener>();

  return {
    /** The user is told at once, wherever he is by now. */
    add(chatId: ChatId, question: UnsentQuestion, reason: string): void {
      showToast(reason, 'error');
      const key = chatKey(chatId);
      byChat.set(key, [...(byChat.get(key) ?? []), question]);
      for (const {onAdd} of listeners) onAdd();
    },

    take(chatId: ChatId): UnsentQuestion[] {
      const questions = byChat.get(chatKey(chatId)) ?? [];
      byChat.delete(chatKey(chatId));
      return questions;
    },

    withdraw(chatId: ChatId, question: UnsentQuestion): void {
      const waiting = byChat.get(chatKey(chatId)) ?? [];
      byChat.set(
        chatKey(chatId),
        waiting.filter(other => other !== question),
      );
      if (waiting.includes(question)) return;
      for (const {onWithdraw} of listeners) onWithdraw(question);
    },

    subscribe(listener: Listener): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },

    clear: (): void => byChat.clear(),
  };
}
