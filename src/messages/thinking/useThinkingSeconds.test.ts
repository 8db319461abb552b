import {renderHook} from '@testing-library/react-native';
import type {ChatMessage} from '@/state/chat/types';
import {useThinkingSeconds} from './useThinkingSeconds';

const NOW = Date.parse('2026-01-05T09:30:00Z');
const ANSWER = {created_at: '2026-01-05T08:29:50', thinking_seconds: 4};
const answeredAt = (resume_at: string) =>
  ({resume_value: {resume_at}}) as NonNullable<ChatMessage['interrupts']>[0];

it.each<[string, Partial<ChatMessage>, number]>([
  ['counts from the question', {thinking: true, thinking_seconds: 0}, 3610],
  [
    'leaves out how long the user took to answer a question',
    {
      thinking: true,
      interrupts: [null, answeredAt('2026-01-05T08:31:00Z'), answeredAt('2026-01-05T09:29:57Z')],
    },
    7,
  ],
  ['shows what the server counted in the end', {thinking: false, interrupts: [answeredAt('x')]}, 4],
])('%s', (_rule, members, seconds) => {
  jest.useFakeTimers({now: NOW});
  expect(renderHook(() => useThinkingSeconds({...ANSWER, ...members})).result.current).toBe(seconds);
});
