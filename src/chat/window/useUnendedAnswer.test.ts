import {act, renderHook} from '@testing-library/react-native';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';
import {useUnendedAnswer} from './useUnendedAnswer';

const NOW = Date.parse('2026-01-05T08:30:00Z');
const REPORT = JSON.stringify({type: 'report', index: 1, key: '', name: ''});

afterEach(() => jest.useRealTimers());

/** Whether the answer shows as unended when it is opened, and when nothing of it has changed for a minute. */
it.each<[string, Partial<ChatMessage>, boolean, boolean]>([
  ['has its price', {total_points: 0}, false, false],
  ['was stopped', {type: 'CANCELLED'}, false, false],
  ['is of an earlier day', {created_at: '2026-01-04T08:00:00', thinking: true}, false, false],
  ['may only pause', {}, true, false],
  ['writes a report', {actions: [REPORT]}, true, true],
  ['waits for its user', {interrupts: [{options: [{label: '是', value: 0}]}]}, true, false],
  [
    'was taken up again behind a question',
    {
      created_at: '2026-01-04T08:00:00',
      thinking: true,
      interrupts: [{resume_value: {resume_at: '2026-01-05T08:29:00Z'}} as never],
    },
    true,
    false,
  ],
])('an answer that %s', async (_state, fields, atFirst, later) => {
  jest.useFakeTimers({now: NOW});
  const answer = {id: 2, type: 'SYSTEM', message: '半句', created_at: '2026-01-05T08:20:00', ...fields};
  const readAgain = jest.fn(() => Promise.resolve());
  const source = {...createFixedSource([answer as ChatMessage]), readAgain};
  const {result} = renderHook(() => useUnendedAnswer(source));
  expect(result.current === 2).toBe(atFirst);
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(result.current === 2).toBe(later);
  // A silence is no end: it is read on, more seldom, and shows as unended as soon as it grows.
  const calls = readAgain.mock.calls.length;
  expect(calls > 0).toBe(atFirst);
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(readAgain.mock.calls.length > calls).toBe(atFirst);
  act(() => source.update(([held]) => [{...held!, message: '半句，又半句'}]));
  expect(result.current === 2).toBe(atFirst);
});
