import {readStatus, statusToMarkdown} from './readStatus';

const step = (title: string | null, more: object = {}) => ({
  kind: 'step',
  title,
  liveDetail: null,
  markdown: '',
  isCurrent: false,
  ...more,
});
const markdown = (text: string) => ({kind: 'contentMd', markdown: text});

it.each([
  ['shows nothing for the mark alone', ' +++\n', false, [], false],
  [
    'takes the mark for text until the answer begins',
    'A\nB\n+++',
    false,
    [step('A', {liveDetail: '+++', isCurrent: true})],
    false,
  ],
  ['ends at the mark, even within a line', 'A\nB\n---\nC+++D', true, [step('A'), step('C')], true],
  [
    'shows only the newest detail of the last step',
    's1\nd1\nd2\n --- \ns2\nd3',
    false,
    [step('s1'), step('s2', {liveDetail: 'd3', isCurrent: true})],
    false,
  ],
  [
    'keeps a line of four dashes',
    'A\n----',
    false,
    [step('A', {liveDetail: '----', isCurrent: true})],
    false,
  ],
  [
    'turns the rest of a step into markdown',
    'A\nx\n::**b**\n\n  c\n::\n---\n::d',
    false,
    [step('A', {markdown: '**b**\nc\n'}), step(null, {markdown: 'd\n', isCurrent: true})],
    false,
  ],
  [
    'shows blocks of markdown between steps',
    'A\na\n<contentmd>\n# B\n</CONTENTMD>\nC',
    false,
    [step('A', {liveDetail: 'a'}), markdown('# B'), step('C', {isCurrent: true})],
    false,
  ],
  [
    'shows a block that is still open',
    'A\n<ContentMd>\nb',
    false,
    [step('A', {isCurrent: true}), markdown('b')],
    false,
  ],
  [
    'takes an open tag in other letters for text',
    'A\n<contentmd>b',
    false,
    [step('A', {liveDetail: '<contentmd>b', isCurrent: true})],
    false,
  ],
  [
    'places questions, and goes on with the step before a last one',
    'A\n<INTERRUPT index=1 />\nB\n<interrupt index=2/>',
    false,
    [
      step('A'),
      {kind: 'interrupt', displayIndex: 1},
      step('B', {isCurrent: true}),
      {kind: 'interrupt', displayIndex: 2},
    ],
    false,
  ],
])('%s', (_rule, status, hasAnswerText, parts, isFinished) => {
  expect(readStatus(status, hasAnswerText)).toEqual({parts, isFinished});
});

it('gives a status as one text for copying', () => {
  const status =
    '搜索\n60*40 家\n---\n分析\n:: **5** 家\n<interrupt index=0/>\n<ContentMd>已完成</ContentMd>\n+++';
  expect(statusToMarkdown(status).split(/\n+/).filter(Boolean)).toEqual([
    '搜索',
    '60*40 家',
    '分析',
    '**5** 家',
    '已完成',
  ]);
});
