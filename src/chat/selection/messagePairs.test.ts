import type {ChatMessage, ChatMessageType} from '@/state/chat/types';
import {findPairMessageId} from './messagePairs';
import {nameShare} from './useShareLink';

const chat = (...types: ChatMessageType[]) => types.map((type, at) => ({id: at + 1, type})) as ChatMessage[];

it.each([
  ['a question takes its answer along', chat('USER', 'SYSTEM'), '1', '2'],
  ['an answer takes its question along', chat('USER', 'ERROR'), '2', '1'],
  ['an unanswered question leaves the next one', chat('USER', 'USER', 'SYSTEM'), '1', '-1'],
  ['a notice stands alone', chat('SYSTEM', 'NOTIFICATION', 'USER'), '2', '-1'],
  ['a question leaves a notice', chat('USER', 'NOTIFICATION'), '1', '-1'],
  ['the newest question has no partner yet', chat('SYSTEM', 'USER'), '2', '-1'],
  ['an unknown message', chat('USER'), '9', '-1'],
])('deleting: %s', (_rule, messages, id, pair) => {
  expect(findPairMessageId(messages, id)).toBe(pair);
});

const texts = [
  {id: 1, message: ` ${'😀'.repeat(20)} `},
  {id: 2, message: '一'.repeat(21)},
  {id: 3},
  {id: 4, message: '先看**报价**：\n\n- 交期'},
] as ChatMessage[];

it.each([
  ['the message that was picked last', [2, 1], '😀'.repeat(20)],
  ['its words without their marks', [4], '先看报价： • 交期'],
  ['its first twenty characters', [1, 2], `${'一'.repeat(20)}...`],
  ['the chat when the message says nothing', [1, 3], '阀门'],
  ['the chat when the message is gone', [9], '阀门'],
])('a share is named after %s', (_rule, picked, name) => {
  expect(nameShare(texts, picked, '阀门')).toBe(name);
});
