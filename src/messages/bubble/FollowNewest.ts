import {useEffect, useRef} from 'react';
import type {ChatMessage, MessageListRef} from '@/state/chat/types';

const SCROLL_SPACING_MS = 300;

/** Shows nothing: while it stands there, it keeps the list at its newest end whenever the newest message grows. */
export function FollowNewest({
  message: {message, status},
  listRef,
}: {
  message: Pick<ChatMessage, 'message' | 'status'>;
  listRef: MessageListRef | undefined;
}) {
  const lastScrollAt = useRef(0);
  useEffect(() => {
    const now = Date.now();
    if (now - lastScrollAt.current <= SCROLL_SPACING_MS) return;
    lastScrollAt.current = now;
    listRef?.current?.scrollToNewest();
    // The texts are not read here, but each new piece of them has to scroll the list.
  }, [message, status, listRef]);
  return null;
}
