import {factValueToMarkdown, parseAiAnalysisFromAdditionalInfo as parse} from './aiAnalysis';

const text = {type: 'text', title: 'T', data: ''};
const facts = {mode: 'facts', entries: [['a', 1]]};

it.each([
  ['nothing', [undefined, null, 7, [], '', '{', '[]', {blocks: []}, {facts: {a: ''}}], null],
  [
    'blocks',
    [{blocks: [text]}, JSON.stringify({additional_info: {blocks: [text]}, blocks: []})],
    {mode: 'blocks', blocks: [text]},
  ],
  [
    'facts where no block is of use',
    [
      {facts: {a: 1}, blocks: [{...text, type: 'Text'}, {...text, data: []}, null]},
      {facts: {a: 1}, blocks: [{type: 'list', title: 'L', data: [{label: 'no value'}]}]},
      {facts: {a: 1, empty: null, none: []}, additional_info: '{"facts":{"b":2}}'},
    ],
    facts,
  ],
])('finds %s', (_what, inputs, expected) => {
  for (const input of inputs) expect(parse(input)).toEqual(expected);
});

it('keeps every row that says something, and such evidence', () => {
  const data = [
    {label: 'a', value: 'b', evidence: ' c '},
    {label: '年采购额', value: 3200000, evidence: ' '},
    {label: 2025, value: ['球阀', 'DN50', null]},
    {label: '员工', value: null},
    {label: '网站', value: []},
  ];
  const rows = [
    {label: 'a', value: 'b', evidence: 'c'},
    {label: '年采购额', value: '3200000'},
    {label: '2025', value: '球阀、DN50'},
  ];
  expect(parse({blocks: [{type: 'list', title: 'L', data}]})).toEqual({
    mode: 'blocks',
    blocks: [{type: 'list', title: 'L', data: rows}],
  });
});

it('writes facts as text', () => {
  const values = [null, 'x', 1.5, true, {a: [1]}, ['球阀', false, null], []];
  expect(values.map(factValueToMarkdown)).toEqual([
    '',
    'x',
    '1.5',
    '是',
    '{\n  "a": [\n    1\n  ]\n}',
    '球阀、否',
    '',
  ]);
});
