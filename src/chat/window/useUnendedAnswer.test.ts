import {act, renderHook} from '@testing-library/react-native';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';
import {useUnendedAnswer} from './useUnendedAnswer';

const NOW = Date.parse('2026-01-05T08:30:00Z');

afterEach(() => jest.useRealTimers());

it.each<[string, Partial<ChatMessage>, boolean]>([
  ['has its price', {total_points: 0}, false],
  ['was stopped', {type: 'CANCELLED'}, false],
  ['is of an earlier day', {created_at: '2026-01-04T08:00:00', thinking: true}, false],
  ['may only pause', {}, true],
  ['waits for its user', {interrupts: [{options: [{label: '是', value: 0}]}]}, true],
  [
    'was taken up again behind a question',
    {
      created_at: '2026-01-04T08:00:00',
      thinking: true,
      interrupts: [{resume_value: {resume_at: '2026-01-05T08:29:00Z'}} as never],
    },
    true,
  ],
])('an answer that %s', async (_state, fields, isUnended) => {
  jest.useFakeTimers({now: NOW});
  const answer = {id: 2, type: 'SYSTEM', message: '半句', created_at: '2026-01-05T08:20:00', ...fields};
  const readAgain = jest.fn(() => Promise.resolve());
  const source = {...createFixedSource([answer as ChatMessage]), readAgain};
  const {result} = renderHook(() => useUnendedAnswer(source));
  const unended = isUnended ? {id: 2, isGrowing: true} : undefined;
  expect(result.current).toEqual(unended);
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  // A silence is no end: it is read on, more seldom.
  expect(result.current).toEqual(unended && {id: 2, isGrowing: false});
  const calls = readAgain.mock.calls.length;
  expect(calls > 0).toBe(isUnended);
  await act(() => jest.advanceTimersByTimeAsync(20_000));
  expect(readAgain.mock.calls.length > calls).toBe(isUnended);
  act(() => source.update(([held]) => [{...held!, message: '半句，又半句'}]));
  expect(result.current).toEqual(unended);
});
