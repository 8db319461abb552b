import {memo} from 'react';
import type {ChatMessage} from '@/state/chat/types';
import {MessageRow} from './bubble/MessageRow';
import type {ChatMessageBubbleProps} from './bubble/props';

const MESSAGE_FIELDS = [
  'id',
  'chat_id',
  'message',
  'status',
  'thinking',
  'type',
  'tool_generating',
  'tool_text',
  'bind_needed',
  'waiting',
  'lacks_buyer_news',
  'lacks_buyer_history',
  'isGenerating',
  'feedback_type',
  'actions',
  'total_points',
  'points_details',
] as const satisfies (keyof ChatMessage)[];

const PROPS = [
  'isLast',
  'isSending',
  'isVerySmallScreen',
  'isInViewport',
  'mode',
  'exportMode',
] as const satisfies (keyof ChatMessageBubbleProps)[];

/**
 * A message for pictures of a chat, which holds still while handlers and places change around it.
 * Lists take `ChatMessageBubble`: this one would go on using handlers and neighbours of the past.
 */
export const MessageBubble = memo(
  MessageRow,
  (before, after) =>
    String(before.conversationId ?? '') === String(after.conversationId ?? '') &&
    !before.message.interrupts?.length &&
    !after.message.interrupts?.length &&
    MESSAGE_FIELDS.every(field => before.message[field] === after.message[field]) &&
    PROPS.every(name => before[name] === after[name]),
);
