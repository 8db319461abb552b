import type {ChatMessage, InterruptPayload} from '@/state/chat/types';
import {cutAnswer} from './cutAnswer';

const TEXT = '0123456789';

const action = (type: string, index: unknown, members: object = {}) =>
  JSON.stringify({index, type, ...members});
const report = (index: unknown, name = 'r') => action('report', index, {key: 'k', name});
const list = (index: unknown, id: unknown = 1) => action('chat_card', index, {card: {id}});
const company = (index: unknown, id: unknown = 1) => action('company_basic', index, {company_basic: {id}});
const trade = (index: unknown, id = 'a') => action('tendata', index, {record: [{id}]});

const open = (start_index?: number): InterruptPayload => ({start_index});
const answered = (start_index?: number | string): InterruptPayload => ({
  start_index,
  resume_value: {type: 'reject', value: null, approval_id: null, remember_today: false, resume_at: ''},
});

/** The answer's parts in short: its pieces of text, and each card or question by a word. */
function cut(message: Partial<ChatMessage>): string[] {
  const {parts, open} = cutAnswer({id: 1, type: 'SYSTEM', message: TEXT, ...message});
  return [...parts, ...open].map(part => {
    switch (part.type) {
      case 'text':
        return part.text;
      case 'report':
        return `report ${part.name}`;
      case 'chat_card':
        return `list ${part.card.id}`;
      case 'company_basic':
        return `company ${part.companyBasic.id}`;
      case 'tendata':
        return `trade ${part.record.length && (part.record[0] as {id: string}).id}`;
      case 'interrupt':
        return `question ${part.position}`;
    }
  });
}

it.each<[string, Partial<ChatMessage>, string[]]>([
  ['a text alone', {actions: ['inquirer_reply']}, [TEXT]],
  ['nothing', {message: undefined}, []],
  [
    'cards inside the text',
    {actions: [company(7), report(3)]},
    ['012', 'report r', '3456', 'company 1', '789'],
  ],
  ['a card before and one behind the text', {actions: [list(99999), trade(-5)]}, ['trade a', TEXT, 'list 1']],
  [
    'cards at one place in their own order',
    {message: '', actions: [trade(0), company(0, 2), company(0, 1), list(0), report(0)]},
    ['report r', 'list 1', 'company 2', 'company 1', 'trade a'],
  ],
  [
    'each report, list and company once',
    {
      actions: [
        report(0, 'x'),
        report(1, 'y'),
        list(0, 'none'),
        list(0, 2),
        list(0, 3),
        company(0),
        company(5),
      ],
    },
    ['report x', 'list 2', 'list 3', 'company 1', TEXT],
  ],
  [
    'trade records by place',
    {actions: [trade(8, 'b'), trade(2, 'a')]},
    ['01', 'trade a', '234567', 'trade b', '89'],
  ],
  ['entries that cannot be read', {actions: ['{', action('report', 'x'), action('tendata', 1)]}, [TEXT]],
  ['an emoji as two units', {message: '🐟ok', actions: [report(2)]}, ['🐟', 'report r', 'ok']],
  [
    'answered questions counted from the one before',
    {interrupts: [answered(2), answered('3')]},
    ['01', 'question 0', '234', 'question 1', '56789'],
  ],
  [
    'answered questions kept inside the text',
    {interrupts: [answered(15), answered(-2)]},
    ['01234567', 'question 1', '89', 'question 0'],
  ],
  [
    'a question before a card at the same place',
    {interrupts: [answered(4)], actions: [company(4)]},
    ['0123', 'question 0', 'company 1', '456789'],
  ],
  [
    'open questions behind everything, without moving the others',
    {interrupts: [open(9), null, answered(2)], actions: [list(99999)]},
    ['01', 'question 2', '23456789', 'list 1', 'question 0'],
  ],
  [
    'no answered question that the timeline shows',
    {
      interrupts: [null, answered(1), open(), answered(5)],
      status: 'a<interrupt index=0/>b<INTERRUPT  index=1 />',
    },
    ['01234', 'question 3', '56789', 'question 2'],
  ],
])('places %s', (_what, message, parts) => {
  expect(cut(message)).toEqual(parts);
});
