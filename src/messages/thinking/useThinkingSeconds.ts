import {useSyncExternalStore} from 'react';
import type {ChatMessage} from '@/state/chat/types';
import {parseServerTime} from '@/core/time';

function everySecond(notify: () => void) {
  const timer = setInterval(notify, 1000);
  return () => clearInterval(timer);
}
const never = () => () => undefined;

type Times = Pick<ChatMessage, 'thinking' | 'thinking_seconds' | 'created_at'>;

function calculateThinkingSeconds({thinking, thinking_seconds, created_at}: Times): number {
  if (!thinking) return thinking_seconds ?? 0;
  const start = created_at ? parseServerTime(created_at).getTime() : NaN;
  return Math.max(0, Math.floor((Date.now() - start) / 1000)) || 0;
}

/** How long the assistant has worked on an answer; counts up while it still does. */
export function useThinkingSeconds(message: Times): number {
  const read = () => calculateThinkingSeconds(message);
  return useSyncExternalStore(message.thinking ? everySecond : never, read, read);
}
