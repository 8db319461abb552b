import {createSections} from './rowSections';

/** The sections of a list that shows these rows one after the other, each written as its rows, the oldest first. */
function divide(...steps: [rows: string, from: number, to: number][]): string[] {
  const sectionsOf = createSections();
  return steps.map(([rows, from, to]) => {
    const keys = [...rows];
    const sections = sectionsOf(keys, {from, to});
    expect(new Set(sections.map(({name}) => name)).size).toBe(sections.length);
    return sections.map(section => keys.slice(section.from, section.to).reverse().join('')).join(' ');
  });
}

it.each([
  ['rows drawn ahead', ['abcdefgh', 0, 2], ['abcdefgh', 0, 5], ['ba', 'edc ba']],
  ['a new row', ['abcd', 0, 3], ['xabcd', 0, 4], ['cba', 'cba x']],
  ['rows that are dropped', ['abcdef', 0, 4], ['abcdef', 2, 6], ['dcba', 'fe dc']],
  ['a row that moves behind a new one', ['abcd', 0, 4], ['adxcb', 0, 5], ['dcba', 'bc x d a']],
  ['a row between others', ['abcd', 0, 4], ['abxcd', 0, 5], ['dcba', 'dc x b a']],
] as const)('%s leave the others together', (_what, first, second, expected) => {
  expect(divide([...first], [...second])).toEqual(expected);
});
