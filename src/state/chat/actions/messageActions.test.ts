import type {ChatMessage, TendataRecord} from '../types';
import {
  appendChatCardAction,
  appendCompanyBasicAction,
  appendTendataRecords,
  updateChatCardActions,
} from './changeActions';
import {
  collectChatCardActions,
  collectCompanyBasicActions,
  getChatSessionSidebarBadgeCount,
  parseMessageAction,
} from './messageActions';
import {
  buildChatCardFromSsePayload,
  buildCompanyBasicFromSsePayload,
  normalizeTendataRecord,
} from './streamedRecords';
import {formatTendataAmount, getTendataLocation} from './tendataTexts';

const json = JSON.stringify;
const cardEntry = (id: unknown, more: object = {}) =>
  json({index: 99999, type: 'chat_card', card: {id, ...more}});
const companyEntry = (id: unknown) =>
  json({index: 5, type: 'company_basic', company_basic: {id, title: ' T '}});
const record = (id: string) => normalizeTendataRecord({id}) as TendataRecord;

it.each([
  ['the bare word', 'inquirer_reply', undefined],
  ['a broken entry', '{"index":1,"type":"report"', undefined],
  ['no place', json({type: 'report'}), undefined],
  ['a null place', json({index: null, type: 'report', key: 'k'}), {type: 'report', index: 0, key: 'k'}],
  [
    'a text as place',
    json({index: '7', type: 'tendata', record: [1]}),
    {type: 'tendata', index: 7, record: [1]},
  ],
  [
    'a card as stored',
    cardEntry('7'),
    {type: 'chat_card', index: 99999, card: expect.objectContaining({id: '7', title: ''})},
  ],
  [
    'a company',
    companyEntry('9'),
    {type: 'company_basic', index: 5, companyBasic: {id: 9, user_id: '', display_name: '', title: 'T'}},
  ],
  ['a company without an id', companyEntry('x'), undefined],
  ['an unknown type', json({index: 1, type: 'map'}), undefined],
])('reads %s', (_case, text, action) => {
  expect(parseMessageAction(text)).toEqual(action);
});

it('adds a card and a company once, however their ids were stored', () => {
  const actions = ['inquirer_reply', cardEntry('7'), companyEntry(9)];
  const card = buildChatCardFromSsePayload({id: 7}, undefined, 1);
  const company = buildCompanyBasicFromSsePayload({id: '9', display_name: '', title: 'T'}, undefined, 1);
  expect(card).toMatchObject({id: 7, chat_id: 0, chat_messages_id: 1, title: '', discover_params: {}});
  expect(company).toEqual({id: 9, user_id: '', display_name: '', chat_message_id: 1});
  expect(appendChatCardAction({actions}, card)).toBe(actions);
  expect(appendCompanyBasicAction({actions}, company)).toBe(actions);
  expect(appendChatCardAction({actions}, {...card, id: 8})).toHaveLength(4);
});

it('changes a card in place and keeps what else its entry holds', () => {
  const actions = ['inquirer_reply', cardEntry(7, {title: 'alt', type: 'x', updated_at: 'u'}), cardEntry(8)];
  const renamed = updateChatCardActions(actions, 7, {title: 'neu'});
  expect(renamed).toEqual({
    found: true,
    actions: ['inquirer_reply', cardEntry(7, {title: 'neu', type: 'x', updated_at: 'u'}), cardEntry(8)],
  });
  const finished = updateChatCardActions(actions, 7, {status: '已完成'}).actions[1] ?? '';
  expect(JSON.parse(finished).card.updated_at).toMatch(/^\d{4}-.*Z$/);
  expect(updateChatCardActions(actions, 9, {title: 'neu'})).toEqual({found: false, actions});
});

it('goes on with a table of trade records at the end of the text, each record once', () => {
  const first = appendTendataRecords({message: '一二🔧'}, [record('a')]);
  const second = appendTendataRecords({message: '一二🔧四', actions: first}, [record('a'), record('b')]);
  expect(first.map(text => JSON.parse(text).index)).toEqual([4]);
  expect(second.map(text => JSON.parse(text))).toEqual([
    {index: 5, type: 'tendata', record: [record('a'), record('b')]},
  ]);
});

it('keeps the trade records of two companies apart, each below its own name', () => {
  const acme = '## Acme\n';
  const both = `${acme}## Nordwind\n`;
  let actions = appendTendataRecords({message: acme}, [record('a')]);
  actions = appendTendataRecords({message: acme, actions}, [record('b')]);
  actions = appendTendataRecords({message: both, actions}, [record('c')]);
  expect(actions.map(text => JSON.parse(text))).toEqual([
    {index: acme.length, type: 'tendata', record: [record('a'), record('b')]},
    {index: both.length, type: 'tendata', record: [record('c')]},
  ]);
});

it('collects the lists and companies of a chat, each once', () => {
  const messages: ChatMessage[] = [
    {
      id: 1,
      type: 'SYSTEM',
      chat_id: 3,
      actions: [cardEntry(7), cardEntry(8), companyEntry(9), companyEntry(9)],
    },
    {id: 2, type: 'SYSTEM', chat_id: 3, actions: [cardEntry('7'), companyEntry(10), companyEntry(9)]},
  ];
  expect(collectChatCardActions(messages).map(({messageId, card}) => [messageId, card.id])).toEqual([
    [1, 7],
    [1, 8],
    [2, '7'],
  ]);
  expect(
    collectCompanyBasicActions(messages).map(({messageId, actionIdx, companyBasic}) => [
      messageId,
      actionIdx,
      companyBasic.id,
    ]),
  ).toEqual([
    [1, 0, 9],
    [2, 0, 10],
  ]);
  expect(getChatSessionSidebarBadgeCount(messages, 2)).toBe(7);
});

it.each([
  ['no record', null, null],
  ['no id', {id: ' '}, null],
  ['an unknown role', {id: 1, role: 'Importer'}, null],
  ['a blank role', {id: 1, role: ' '}, null],
  [
    'blanks and empty entries',
    {id: 1, role: ' exporter ', date: ' ', hsCode: [' 8481 ', '', null], goodsDesc: 'x', sumOfUsd: ' '},
    {id: '1', role: 'exporter', date: null, hsCode: ['8481'], goodsDesc: null, sumOfUsd: null},
  ],
  ['a number', {id: 1, sumOfUsd: 12.5}, {role: 'importer', sumOfUsd: 12.5}],
  ['an endless number', {id: 1, sumOfUsd: Infinity}, {sumOfUsd: null}],
])('normalises a trade record with %s', (_case, raw, expected) => {
  const normalized = normalizeTendataRecord(raw);
  if (expected) expect(normalized).toMatchObject(expected);
  else expect(normalized).toBeNull();
});

it.each([
  [null, '-'],
  [Infinity, '-'],
  [' ', '-'],
  [' abc ', '$abc'],
  [12345.5, '$12,345.5'],
  ['12345.5', '$12,345.5'],
])('writes the amount %j as %s', (value, text) => {
  expect(formatTendataAmount(value)).toBe(text);
});

it('names the place that tells most about the partner', () => {
  const places = {
    placeOfOriginCn: ' ',
    countryOfOrigin: 'CN',
    placeOfDestinationCn: '德国',
    countryOfDestination: 'DE',
  };
  expect([getTendataLocation(places, 'importer'), getTendataLocation(places, 'exporter')]).toEqual([
    'CN',
    '德国',
  ]);
  const unknown = {
    placeOfOriginCn: null,
    countryOfOrigin: null,
    placeOfDestinationCn: null,
    countryOfDestination: null,
  };
  expect(getTendataLocation(unknown, 'importer')).toBe('-');
});
