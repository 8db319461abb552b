import {useEffect, useRef} from 'react';
import type {ChatMessage, MessageListRef} from '@/state/chat/types';

const SCROLL_SPACING_MS = 300;

/** Keeps the list at its newest end while the newest message grows. */
export function useFollowNewest(
  {message, status}: Pick<ChatMessage, 'message' | 'status'>,
  isFollowing: boolean,
  listRef: MessageListRef | undefined,
): void {
  const lastScrollAt = useRef(0);
  useEffect(() => {
    const now = Date.now();
    if (!isFollowing || now - lastScrollAt.current <= SCROLL_SPACING_MS) return;
    lastScrollAt.current = now;
    listRef?.current?.scrollToNewest();
    // The texts are not read here, but each new piece of them has to scroll the list.
  }, [message, status, isFollowing, listRef]);
}
