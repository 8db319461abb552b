import {renderHook} from '@testing-library/react-native';
import type {InterruptPayload} from '../types';
import {createFixedSource} from './messageSource';
import {useHasOpenQuestion} from './useChatMessages';

it.each<[string, InterruptPayload, boolean]>([
  ['options', {options: [{label: '是', value: 0}]}, true],
  ['a text field', {allow_text_input: true}, true],
  ['another batch', {allow_reject: true}, true],
  ['no way to answer it', {message: '继续？', options: []}, false],
])('tells whether a question with %s blocks the composer', (_what, question, isOpen) => {
  const source = createFixedSource([{id: 1, type: 'SYSTEM', interrupts: [question]}]);
  expect(renderHook(() => useHasOpenQuestion(source)).result.current).toBe(isOpen);
});
