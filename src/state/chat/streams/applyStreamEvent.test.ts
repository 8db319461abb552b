import type {ChatMessage} from '../types';
import {applyStreamEvent, type ChatStreamEvent, type StreamContext} from './applyStreamEvent';

const question: ChatMessage = {id: 1, type: 'USER', message: '问', chat_id: 7};
const answer: ChatMessage = {id: 2, type: 'SYSTEM', message: '半', thinking: true, chat_id: 7};
const older: ChatMessage = {id: 0.5, type: 'SYSTEM', message: '旧', chat_id: 7};
const chat = [older, question, answer];

/** The message that the event changed or added, without the time of its making. */
function changeOf(before: ChatMessage[], event: ChatStreamEvent, context: Partial<StreamContext> = {}) {
  const after = applyStreamEvent(before, event, {chatId: 7, ...context});
  const changed = after.filter(message => !before.includes(message));
  expect(changed.length).toBeLessThanOrEqual(1);
  if (changed[0]) {
    const {created_at: _now, ...message} = changed[0];
    return message;
  }
  expect(after).toBe(before);
  return 'nothing';
}

const started = {chat_id: 7, type: 'SYSTEM', status: '', message: '', thinking_seconds: 0};

it.each<[string, ChatStreamEvent, Partial<StreamContext>, object | 'nothing']>([
  ['text for the current answer', {type: 'f', v: '!'}, {currentMid: '2'}, {message: '半!', thinking: false}],
  [
    'text of an unknown answer',
    {type: 'f', mid: 3, v: 'A'},
    {},
    {...started, id: 3, message: 'A', thinking: false},
  ],
  [
    'work of an unknown answer',
    {type: 'i', mid: 3, v: 's'},
    {},
    {...started, id: 3, status: 's', thinking: true},
  ],
  ['no text', {type: 'f', mid: 2}, {}, 'nothing'],
  ['a question that is here', {type: 'query_message', v: question}, {}, 'nothing'],
  [
    'news of the answer',
    {type: 'response_message', v: {id: 2, status: null}},
    {},
    {message: '半', status: null},
  ],
  [
    'a new answer',
    {type: 'response_message', v: {id: 3, status: null}},
    {},
    {...started, id: 3, thinking: true},
  ],
  ['a stop', {type: 'stopped', mid: 2}, {}, {type: 'CANCELLED', message: '半', thinking: false}],
  ['a failure', {type: 'e', mid: 2, v: '出错'}, {}, {id: 2, type: 'ERROR', message: '出错'}],
  // The question itself must stay readable.
  [
    'a refusal before any answer',
    {type: 'violation', v: '违规'},
    {currentMid: 1},
    {type: 'VIOLATION', message: '违规'},
  ],
  ['points', {type: 'credit', v: {message_id: 2, total_points: 0}}, {}, {total_points: '0'}],
  ['a wish to link the chat', {type: 'bind', mid: 2}, {}, {bind_needed: true}],
  ['an offer to reply', {type: 'inquirer_reply'}, {currentMid: 2}, {actions: ['inquirer_reply']}],
  ['a question back', {type: 'interrupt', mid: 2, v: {message: '?'}}, {}, {interrupts: [{message: '?'}]}],
  ['a result for nobody', {type: 'rc', mid: 9, v: '# R'}, {currentMid: 2}, 'nothing'],
])('takes %s', (_case, event, context, expected) => {
  const change = changeOf(chat, event, context);
  if (typeof expected === 'string') expect(change).toBe(expected);
  else expect(change).toMatchObject(expected);
});

it('books points on the newest messages only', () => {
  const later = [3, 4, 5].map((id): ChatMessage => ({id, type: 'SYSTEM'}));
  expect(changeOf([answer, ...later], {type: 'credit', v: {message_id: 2, total_points: 5}})).toBe('nothing');
});

it('gives each report of an answer a card and a file of its own, and a second edition the place of the first', () => {
  const write = (messages: ChatMessage[], text: string, report_key: string) =>
    [
      {type: 't', mid: 2, v: '写'},
      {type: 'rc', mid: 2, v: text},
      {type: 'rc_done', mid: 2, report_key, report_name: `${report_key}.md`},
    ].reduce((held, event) => applyStreamEvent(held, event as ChatStreamEvent, {chatId: 7}), messages);
  const reports = (messages: ChatMessage[]) => messages.at(-1)?.actions?.map(text => JSON.parse(text).key);

  const first = write(chat, '# Acme', 'acme');
  // Its text was downloaded, and belongs to it alone.
  const read = first.map(message => (message.id === 2 ? {...message, report_markdown: '# Acme'} : message));
  const both = write(read, '# Nordwind', 'nordwind');
  expect(reports(both)).toEqual(['acme', 'nordwind']);
  expect(both.at(-1)).toMatchObject({report_key: 'nordwind', report_preview_markdown: '# Nordwind'});
  expect(both.at(-1)?.report_markdown).toBeUndefined();
  expect(reports(write(both, '# Acme 2', 'acme'))).toEqual(['nordwind', 'acme']);
});

it('shows nothing of a report whose beginning it has not heard, and the next one whole', () => {
  const open = JSON.stringify({type: 'report', index: 0, key: '', name: ''});
  const hear = (messages: ChatMessage[], ...events: ChatStreamEvent[]) =>
    events.reduce((held, event) => applyStreamEvent(held, {mid: 2, ...event}, {chatId: 7}), messages);
  const piece = {type: 'rc', v: 'USD**\n```\n'} as const;
  const hidden = {report_generating: true, report_markdown: undefined, report_preview_markdown: undefined};

  const opened = hear([{...answer, actions: [open]}], piece, piece);
  expect(opened[0]).toMatchObject(hidden);
  const resumed = hear(
    [{...answer, report_generating: true, report_markdown: '# 上一份'}],
    {type: 't', v: '写'},
    {type: 'rc', v: '# 10 '},
    {type: 'response_message', v: {id: 2, actions: [open]}},
    piece,
  );
  expect(resumed[0]).toMatchObject(hidden);

  const next = hear(
    resumed,
    {type: 'rc_done', report_key: 'a.md'},
    {type: 't', v: '写'},
    {type: 'rc', v: '# 12'},
  );
  expect(next[0]).toMatchObject({report_generating: true, report_preview_markdown: '# 12'});
});
