import {
  buildReportTabKey,
  findReportWriter,
  getMessageReportStorageKey,
  getMidFromMessageReportTabKey,
  isReportPreviewTabKey,
  normalizeReportFileKey,
  parseReportKeyFromReportTabKey,
} from './reportKeys';
import {getReportPreviewTitleFromMarkdown} from './reportTitle';
import type {ChatMessage} from './types';

const PUBLIC = 'https://files.example/storage/v1/object/public/';
const report = (key: string) => JSON.stringify({type: 'report', index: 0, key});

it.each([
  ['u1/12/a.md', 'u1/12/a.md'],
  [`${PUBLIC}u1/12/a.md`, 'u1/12/a.md'],
  // The bucket is no part of the key.
  [`${PUBLIC}files/u1/12/a.md`, 'u1/12/a.md'],
  [PUBLIC, ''],
  [null, ''],
])('reads the file key of %s', (value, key) => {
  expect(normalizeReportFileKey(value)).toBe(key);
});

it.each([
  ['the chosen one before its own', {report_key: 'own'}, ' chosen ', 'chosen'],
  ['its own when only blanks are chosen', {report_key: 'own'}, '  ', 'own'],
  ['the first filled one of its actions', {actions: ['{', report(''), report('b')]}, undefined, 'b'],
  ['none while its newest has no file', {report_key: 'a', actions: [report('a'), report('')]}, undefined, ''],
  ['its own though its card names none', {report_key: 'a', actions: [report('')]}, undefined, 'a'],
  ['none without a message', null, undefined, ''],
])('finds the report of a message: %s', (_rule, message, chosen, key) => {
  expect(
    getMessageReportStorageKey(message as Parameters<typeof getMessageReportStorageKey>[0], chosen),
  ).toBe(key);
});

it.each([
  ['the later answer that wrote it again', 1, undefined, 2],
  ['the same for a link to its file', undefined, 'a', 2],
  ['the answer that is writing one', 3, undefined, 3],
  ['the answer whose other report was asked for', 2, 'b', 2],
])('finds who holds the newest text of a report: %s', (_rule, messageId, key, writer) => {
  const messages: ChatMessage[] = [
    {id: 1, type: 'SYSTEM', report_key: 'a', actions: [report('a')]},
    {id: 2, type: 'SYSTEM', report_key: 'b', actions: [report('a'), report('b')]},
    {id: 3, type: 'SYSTEM', report_generating: true, actions: [report('')]},
  ];
  expect(findReportWriter(messages, messageId, key)?.id).toBe(writer);
});

it('names the tab of a report after its file, and reads the file back', () => {
  expect(buildReportTabKey('u1/12/a.md', 'other')).toBe('report-key-u1--12--a.md');
  expect(parseReportKeyFromReportTabKey('report-key-u1--12--a.md')).toBe('u1/12/a.md');
  expect(buildReportTabKey(PUBLIC, 'other')).toBe('other');
  expect(getMidFromMessageReportTabKey('message-report-7')).toBe('7');
  expect(getMidFromMessageReportTabKey('message-report-')).toBeNull();
  expect(['message-report-', 'report-key-a', 'company-7'].map(isReportPreviewTabKey)).toEqual([
    true,
    true,
    false,
  ]);
});

it.each([
  ['\r\n\n  ## **德国** [市场](https://a.example)\n正文', '德国 市场'],
  ['> *结论*', '结论'],
  ['![图](a.png) `代码` ~~旧~~ __新__', '图 代码 旧 新'],
  ['##', '##'],
  ['# ** **', '报告预览'],
  ['\n \n', '报告预览'],
  [undefined, '报告预览'],
])('titles a report that begins with %j', (markdown, title) => {
  expect(getReportPreviewTitleFromMarkdown(markdown)).toBe(title);
});
