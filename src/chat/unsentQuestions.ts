import {chatKey} from './messageRecords';
import type {ChatFile, ChatId, ComposerQuote} from './types';

/** What the user asked for and the server never got. */
export type UnsentQuestion = {
  /** To be told to the user. */
  reason: string;
  text: string;
  quotes: ComposerQuote[];
  files: ChatFile[];
};

export type UnsentQuestions = ReturnType<typeof createUnsentQuestions>;

/** Keeps unsent questions until the composer of their chat takes them back. */
export function createUnsentQuestions() {
  const byChat = new Map<string, UnsentQuestion[]>();
  const listeners = new Set<() => void>();

  return {
    add(chatId: ChatId, question: UnsentQuestion): void {
      const key = chatKey(chatId);
      byChat.set(key, [...(byChat.get(key) ?? []), question]);
      for (const listener of listeners) listener();
    },

    take(chatId: ChatId): UnsentQuestion[] {
      const questions = byChat.get(chatKey(chatId)) ?? [];
      byChat.delete(chatKey(chatId));
      return questions;
    },

    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },

    clear: (): void => byChat.clear(),
  };
}
