import {useEffect, useRef, type RefObject} from 'react';
import type {MessageListHandle} from '@/device/messageList/MessageList.types';
import {useIsInFront} from '@/navigation/useIsInFront';
import type {InquiryMessage} from '@/state/workspace/inquiries/types';

/** A message to bring into view. Every new record asks anew, also for the same message. */
export interface MessageTarget {
  /** The message's `id` or its `ali_message_id`. */
  targetMessageId?: string | number;
}

/** Brings a searched message into view, and each reply as it is sent. `rows` has the newest first. */
export function useScrollAlong(
  list: RefObject<MessageListHandle | null>,
  rows: readonly InquiryMessage[],
  target: MessageTarget | undefined,
): void {
  const isInFront = useIsInFront();
  const replyId = rows[0]?._tempId;
  const shownReplyId = useRef(replyId);
  // Shown once, or given up for a reply: from then on only the reader moves the list.
  const finishedTarget = useRef<MessageTarget>(undefined);

  useEffect(() => {
    if (replyId !== undefined && replyId !== shownReplyId.current) {
      shownReplyId.current = replyId;
      finishedTarget.current = target;
      // The message that the page shows for it comes soon.
      list.current?.scrollToNewest({atOnce: true});
    }
    // A screen under another one has no heights to scroll by.
    if (target?.targetMessageId === undefined || target === finishedTarget.current || !isInFront) return;
    const sought = String(target.targetMessageId);
    const place = rows.findLastIndex(row => String(row.id) === sought || row.ali_message_id === sought);
    if (place < 0) return;
    const timer = setTimeout(() => {
      finishedTarget.current = target;
      list.current?.scrollToRow(place);
    });
    return () => clearTimeout(timer);
  }, [isInFront, list, replyId, rows, target]);
}
