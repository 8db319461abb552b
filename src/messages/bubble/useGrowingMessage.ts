import {startTransition, useLayoutEffect, useState} from 'react';
import {createTextEnd} from '@/device/views/textEnd';
import {endBeforeWords} from '@/markdown/parsing/addWords';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {findPresent, hasOnlyGrown} from '@/state/chat/messages/useChatMessages';
import type {ChatMessage} from '@/state/chat/types';

/** So many characters may bring a whole table or list. */
const LONG_PIECE = 60;

const textOf = ({message}: ChatMessage) => message ?? '';

/**
 * The newest message as it has to be drawn, with every piece of its text; without a source, the given one.
 * Plain words are put behind the text without a drawing: `end` is for the view that shows it.
 * A long piece is drawn in slices, so that it keeps no frame and no press waiting.
 */
export function useGrowingMessage(source: MessageSource | undefined, message: ChatMessage) {
  // Not read straight from the source: what is read that way is always drawn at once.
  const [grown, setGrown] = useState<{from: ChatMessage; present: ChatMessage}>();
  const [end] = useState(createTextEnd);
  const drawn = source && grown?.from === message ? grown.present : message;

  // After each drawing, which knows nothing of the words that came without one.
  useLayoutEffect(() => {
    if (!source) return;
    let before = drawn;
    let isOnScreen = true;

    function addWords(present: ChatMessage): boolean {
      const [text, longer] = [textOf(before), textOf(present)];
      if (!isOnScreen || !hasOnlyGrown(before, present) || !longer.startsWith(text)) return false;
      const words = longer.slice(text.length);
      const last = endBeforeWords(text, words);
      return last !== undefined && end.add(last, words);
    }

    function follow(): void {
      const present = findPresent(source!.get(), message, 0);
      if (present === before) return;
      if (!addWords(present)) {
        isOnScreen = false;
        const show = () => setGrown({from: message, present});
        if (textOf(present).length - textOf(before).length > LONG_PIECE) startTransition(show);
        else show();
      }
      before = present;
    }

    follow();
    const stop = source.subscribe(follow);
    return () => {
      stop();
      end.settle();
    };
  });
  return {drawn, end: end.box};
}
