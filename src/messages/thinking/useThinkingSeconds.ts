import {useSyncExternalStore} from 'react';
import {serverNow} from '@/core/serverClock';
import {parseServerTime} from '@/core/time';
import type {ChatMessage} from '@/state/chat/types';

function everySecond(notify: () => void) {
  const timer = setInterval(notify, 1000);
  return () => clearInterval(timer);
}
const never = () => () => undefined;

type Times = Pick<ChatMessage, 'thinking' | 'thinking_seconds' | 'created_at' | 'interrupts'>;

function calculateThinkingSeconds({thinking, thinking_seconds, created_at, interrupts}: Times): number {
  const workedBefore = thinking_seconds ?? 0;
  if (!thinking) return workedBefore;
  // The time until the user answered a question was not the assistant's. He may have taken days.
  const resumedAt =
    interrupts?.map(question => Date.parse(question?.resume_value?.resume_at ?? '') || 0) ?? [];
  const lastResume = Math.max(0, ...resumedAt);
  if (lastResume > 0) return workedBefore + Math.max(0, Math.floor((Date.now() - lastResume) / 1000));
  const start = created_at ? parseServerTime(created_at).getTime() : NaN;
  return Math.max(0, Math.floor((serverNow() - start) / 1000)) || 0;
}

/** How long the assistant has worked on an answer; counts up while it still does. */
export function useThinkingSeconds(message: Times): number {
  const read = () => calculateThinkingSeconds(message);
  return useSyncExternalStore(message.thinking ? everySecond : never, read, read);
}
