import {useEffect, useEffectEvent} from 'react';
import {useChatContext} from '@/state/chat/ChatProvider';
import {unsentQuestions} from '@/state/chat/chatStore';
import {composerQuoteKey, mergeComposerQuotes} from '@/state/chat/composerQuotes';
import type {ChatFile, ChatId} from '@/state/chat/types';
import type {UnsentQuestion} from '@/state/chat/unsentQuestions';

type Surroundings = {
  chatId: ChatId;
  isInFront: () => boolean;
  text: string;
  setText: (text: string) => void;
  putFilesBack: (files: ChatFile[]) => void;
  removeFiles: (files: ChatFile[]) => void;
};

/** What the server never got comes back to where it was written, and leaves again if the server had it after all. */
export function useUnsentQuestions(composer: Surroundings): void {
  const {chatId} = composer;
  const setQuotes = useChatContext(chat => chat.setComposerQuotes);

  const takeBack = useEffectEvent((from: ChatId) => {
    if (!composer.isInFront()) return;
    const questions = unsentQuestions.take(from);
    if (questions.length === 0) return;
    // What was written since goes on behind them.
    composer.setText([...questions.map(({text}) => text), composer.text].filter(Boolean).join('\n'));
    setQuotes(held =>
      mergeComposerQuotes(
        questions.flatMap(({quotes}) => quotes),
        held,
      ),
    );
    composer.putFilesBack(questions.flatMap(({files}) => files));
  });

  const letGo = useEffectEvent(({text, quotes, files}: UnsentQuestion) => {
    // Once it was changed it is another question.
    if (!text || !`${composer.text}\n`.startsWith(`${text}\n`)) return;
    const keys = new Set(quotes.map(composerQuoteKey));
    composer.setText(composer.text.slice(text.length + 1));
    setQuotes(held => held.filter(quote => !keys.has(composerQuoteKey(quote))));
    composer.removeFiles(files);
  });

  useEffect(() => {
    takeBack(chatId);
    return unsentQuestions.subscribe({
      onAdd: () => takeBack(chatId),
      onWithdraw: question => letGo(question),
    });
  }, [chatId]);
}
