import {act, renderHook} from '@testing-library/react-native';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import {useLiveMessage} from '@/state/chat/messages/useChatMessages';
import type {ChatMessage} from '@/state/chat/types';

import {useGrowingMessage} from './useGrowingMessage';

const ANSWER: ChatMessage = {id: 7, type: 'SYSTEM', message: '甲', isGenerating: true};
const LONG = '长'.repeat(100);

it.each<[string, Partial<ChatMessage>[]]>([
  ['a short piece', [{message: '甲乙'}]],
  ['a long piece', [{message: `甲${LONG}`}]],
  ['a short piece that overtakes a long one', [{message: `甲${LONG}`}, {message: `甲${LONG}乙`}]],
  ['a card behind a long piece', [{message: `甲${LONG}`}, {actions: ['card']}]],
  ['a piece behind a card', [{actions: ['card']}, {message: '甲乙'}]],
  ['a text that the server has replaced', [{message: `甲${LONG}`}, {message: '丙'}]],
])('a growing answer ends up as its source has it after %s, and never steps back', (_what, changes) => {
  const source = createFixedSource([ANSWER]);
  const versions = [ANSWER];
  const shown: number[] = [];
  const {result} = renderHook(() => {
    const message = useGrowingMessage(source, useLiveMessage(source, ANSWER, 0));
    shown.push(versions.indexOf(message));
    return message;
  });
  act(() => {
    for (const change of changes) {
      versions.push({...versions.at(-1)!, ...change});
      source.update(() => versions.slice(-1));
    }
  });
  expect(result.current).toBe(versions.at(-1));
  expect(shown).toEqual([...shown].sort());
});
