import {memo} from 'react';
import {MessageRow} from './bubble/MessageRow';
import {pairOf} from './bubble/partner';
import type {ChatMessageBubbleProps} from './bubble/props';

export type {ChatMessageBubbleProps} from './bubble/props';

// Not the list: it is a new one after every streamed piece, and all that a row reads there is its partner.
const READ = {
  message: true,
  source: true,
  conversationId: true,
  isLast: true,
  isVerySmallScreen: true,
  scrollViewRef: true,
  onSetMessages: true,
  onFindPairMessageIds: true,
  onLayout: true,
  isAtBottom: true,
  handleLinkInquirer: true,
  mobileNavigation: true,
  mode: true,
  exportMode: true,
} satisfies Record<
  keyof Omit<ChatMessageBubbleProps, 'messageIndex' | 'messageList' | 'isSending' | 'isInViewport'>,
  true
>;
const readProps = Object.keys(READ) as (keyof typeof READ)[];

/** One message of a chat, whatever its type. Drawn again only when something that it shows or uses is new. */
export const ChatMessageBubble = memo(
  MessageRow,
  (before, after) =>
    readProps.every(name => Object.is(before[name], after[name])) &&
    String(pairOf(before)) === String(pairOf(after)),
);
