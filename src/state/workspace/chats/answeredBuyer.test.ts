import type {ChatMessage} from '@/state/chat/types';
import type {InquirerListItem} from '../inquiries/types';
import {buyerOfAnswer, linkedNotice, unlinkedNotice} from './answeredBuyer';

const listed = ['Anna', 'Bob', 'Carl', 'Carl'].map(
  (inquirer_name, at) => ({inquirer_name, ali_inquirer_id: `${inquirer_name} ${at}`}) as InquirerListItem,
);
const question: ChatMessage = {id: 1, type: 'USER', message: '写一封回信'};
const answer: ChatMessage = {id: 2, type: 'SYSTEM', message: 'Dear …'};
const notice = (message: string): ChatMessage => ({id: message, type: 'NOTIFICATION', message});

it.each([
  ['the one whom the chat is about', [question, answer], 'Now'],
  [
    'the one who was asked about here',
    [{...question, ali_inquirer_id: 'Bob 1'}, answer, notice(unlinkedNotice('Anna'))],
    'Bob 1',
  ],
  [
    'the one who has left the chat since',
    [
      question,
      answer,
      notice('Hello'),
      notice(unlinkedNotice('Anna')),
      notice(linkedNotice('Bob')),
      notice(unlinkedNotice('Bob')),
    ],
    'Anna 0',
  ],
  [
    'the one who had come before, where his leaving is not told',
    [notice(linkedNotice('Bob')), question, answer, notice(linkedNotice('Anna'))],
    'Bob 1',
  ],
  ['nobody where two have his name', [question, answer, notice(unlinkedNotice('Carl'))], undefined],
])('an answer is for %s', (_rule, messages: ChatMessage[], expected) => {
  const chat = {id: 1, name: '', ali_inquirer_id: 'Now'};
  expect(buyerOfAnswer(2, {messages, chat, listed})).toBe(expected);
});
