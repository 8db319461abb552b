import {startTransition, useLayoutEffect, useState} from 'react';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {findPresent} from '@/state/chat/messages/useChatMessages';
import type {ChatMessage} from '@/state/chat/types';

/** So many characters may bring a whole table or list. */
const LONG_PIECE = 60;

const lengthOf = ({message}: ChatMessage) => message?.length ?? 0;

/**
 * An answer with every piece of its text, while it is being written. A long piece is drawn in slices, so that it
 * keeps no frame and no press waiting.
 */
export function useGrowingMessage(source: MessageSource | undefined, message: ChatMessage): ChatMessage {
  // Kept as a state: React draws what is read straight from a source at once, never in slices.
  const [grown, setGrown] = useState({from: message, present: message});
  useLayoutEffect(() => {
    if (!source || !message.isGenerating) return;
    let before = message;
    function follow(): void {
      const present = findPresent(source!.get(), message, 0);
      if (present === before) return;
      const show = () => setGrown({from: message, present});
      if (lengthOf(present) - lengthOf(before) > LONG_PIECE) startTransition(show);
      else show();
      before = present;
    }
    follow();
    return source.subscribe(follow);
  }, [source, message]);
  return grown.from === message ? grown.present : message;
}
