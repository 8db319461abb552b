import {json, TestServer} from '@/core/request/testServer';
import {setGlobalToastAdapter} from '@/core/toast';
import type {FileItem} from '@/workspace/types';
import {buildPdfReadyMarkdown, exportFile} from './exportFile';

const mockShare = jest.fn(async (_file: object) => 'shared');
jest.mock('@/device/files', () => ({shareFile: (file: object) => mockShare(file)}));

const toasts: string[] = [];
let server: TestServer;
const named = (file_name?: string) => ({meta: {file_name}}) as FileItem;
const run = (format: 'pdf' | 'docx', file: FileItem | null) =>
  exportFile({
    format,
    file,
    markdown: '# 报告',
    accessToken: 'T1',
    failureText: '导出失败',
    onConverted: () => undefined,
  });

beforeEach(() => {
  for (const level of ['log', 'error'] as const)
    jest.spyOn(console, level).mockImplementation(() => undefined);
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  mockShare.mockClear();
  server = new TestServer();
  server.replyWith({data: {contentBase64: 'QQ=='}});
});

it.each([
  ['C# 报告.MD', 'C# 报告'],
  ['a.markdown.md', 'a.markdown'],
  ['报告', '报告'],
  [undefined, 'document'],
])('names the document of %s %s', async (fileName, filename) => {
  await run('pdf', named(fileName));
  expect(server.last).toMatchObject({
    path: '/files/md-to-pdf',
    headers: {Authorization: 'Bearer T1'},
    body: {markdown: '# 报告', filename, pdf_engine: 'xelatex'},
  });
});

it('hands the document on under the name that it was given', async () => {
  await run('pdf', named('a.md'));
  server.replyWith({data: {contentBase64: 'QQ==', filename: '报告.docx', mimeType: 'x/y'}});
  await run('docx', named('a.md'));
  expect(mockShare.mock.calls).toMatchObject([
    [{name: 'document.pdf', mimeType: 'application/pdf', content: 'QQ=='}],
    [{name: '报告.docx', mimeType: 'x/y'}],
  ]);
});

it.each([
  ['refuses', json({error: 'no'}, 500)],
  ['gives no document', json({data: {}})],
])('tells when the service %s', async (_case, reply) => {
  server.replyWith(() => reply);
  await run('docx', named('a.md'));
  expect(toasts).toEqual(['导出失败']);
  expect(mockShare).not.toHaveBeenCalled();
});

it.each([
  ['', false],
  ['正文', true],
  ['---\ntitle: a\n---\n正文', false],
  ['---\r\ntitle: a\r\n---\r\n正文', true],
])('gives %j Chinese fonts: %s', (markdown, hasFonts) => {
  const ready = buildPdfReadyMarkdown(markdown);
  expect(ready.endsWith(markdown)).toBe(true);
  expect(ready.includes('  - \\usepackage{xeCJK}\n')).toBe(hasFonts);
});
