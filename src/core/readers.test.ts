import {aFlag, aNumber, aText, listOf, needed, orElse, recordOf, rowsOf} from './readers';

interface Row {
  id: number;
  name: string;
  note?: string | null;
  is_read?: boolean;
  words?: string[];
}

const readRow = recordOf<Row>({
  id: needed(aNumber),
  name: orElse(aText, ''),
  note: aText,
  is_read: aFlag,
  words: listOf(aText),
});

it.each([
  ['no list', {id: 1}, []],
  ['entries that are no records', [null, 7, 'x', []], []],
  ['a record without its id', [{name: 'A'}, {id: {}, name: 'B'}, {id: '', name: 'C'}], []],
  ['values of a related kind', [{id: '7', name: 42, is_read: 1}], [{id: 7, name: '42', is_read: true}]],
  ['values of another kind', [{id: 7, name: {}, note: [], words: 'a'}], [{id: 7, name: ''}]],
  [
    'null',
    [{id: 7, name: null, note: null, words: ['a', null]}],
    [{id: 7, name: '', note: null, words: ['a']}],
  ],
])('puts in shape: %s', (_case, sent, rows) => {
  expect(rowsOf(readRow, sent)).toStrictEqual(rows);
});

it('hands on what is in order as the same object', () => {
  const sent = [{id: 7, name: 'A', words: ['a'], unknown: {}}];
  expect(rowsOf(readRow, sent)).toBe(sent);
});
