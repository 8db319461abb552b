import {useEffect, useEffectEvent, useRef, type Dispatch, type SetStateAction} from 'react';
import {useChatContext} from '@/state/chat/ChatProvider';
import {unsentQuestions} from '@/state/chat/chatStore';
import {composerQuoteKey, mergeComposerQuotes} from '@/state/chat/composerQuotes';
import type {ChatFile, ChatId} from '@/state/chat/types';
import type {UnsentQuestion} from '@/state/chat/unsentQuestions';

type Surroundings = {
  chatId: ChatId;
  isInFront: () => boolean;
  text: string;
  setText: Dispatch<SetStateAction<string>>;
  putFilesBack: (files: ChatFile[]) => void;
  removeFiles: (files: ChatFile[]) => void;
};

/** Whether the question stands in a draft as it was asked, on lines of its own. */
const standsIn = (draft: string, {text}: UnsentQuestion) => `\n${draft}\n`.includes(`\n${text}\n`);

const without = (draft: string, {text}: UnsentQuestion) =>
  `\n${draft}\n`.replace(`\n${text}\n`, '\n').slice(1, -1);

/**
 * What the server never got comes back to where it was written, each time that its chat is opened. It leaves again
 * with the chat, and for good if the server had it after all.
 *
 * The result is to be told every text that the user makes of the field: a question that is changed or sent is an
 * ordinary draft from then on.
 */
export function useUnsentQuestions(composer: Surroundings): (draft: string) => void {
  const {chatId} = composer;
  const isEmpty = composer.text === '';
  const setQuotes = useChatContext(chat => chat.setComposerQuotes);
  const shown = useRef(new Set<UnsentQuestion>());

  const show = useEffectEvent((of: ChatId) => {
    // The answer to a question of the assistant has no text: it is given in the message.
    const questions = unsentQuestions.of(of).filter(({text}) => text !== '');
    if (!composer.isInFront() || questions.length === 0) return;
    // What was written since goes on behind them.
    composer.setText(draft => {
      const missing = questions.filter(question => !standsIn(draft, question));
      return [...missing.map(({text}) => text), draft].filter(Boolean).join('\n');
    });
    const added = questions.filter(question => !shown.current.has(question));
    for (const question of added) shown.current.add(question);
    setQuotes(held =>
      mergeComposerQuotes(
        added.flatMap(({quotes}) => quotes),
        held,
      ),
    );
    composer.putFilesBack(added.flatMap(({files}) => files));
  });

  const hide = useEffectEvent((question: UnsentQuestion) => {
    if (!shown.current.delete(question)) return;
    const keys = new Set(question.quotes.map(composerQuoteKey));
    composer.setText(draft => without(draft, question));
    setQuotes(held => held.filter(quote => !keys.has(composerQuoteKey(quote))));
    composer.removeFiles(question.files);
  });

  useEffect(() => {
    const ofThisChat = shown.current;
    show(chatId);
    const stop = unsentQuestions.subscribe({
      onAdd: () => show(chatId),
      onWithdraw: question => hide(question),
    });
    return () => {
      stop();
      for (const question of ofThisChat) hide(question);
    };
  }, [chatId]);

  // Another screen has emptied the field, as a press on the chat's own row does.
  useEffect(() => {
    if (isEmpty) show(chatId);
  }, [chatId, isEmpty]);

  return draft => {
    for (const question of shown.current) {
      if (!standsIn(composer.text, question) || standsIn(draft, question)) continue;
      shown.current.delete(question);
      unsentQuestions.release(chatId, question);
    }
  };
}
