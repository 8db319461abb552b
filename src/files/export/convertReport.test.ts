import {muteConsole} from '@/testing/muteConsole';
import {json, TestServer} from '@/testing/testServer';
import {setGlobalToastAdapter} from '@/core/toast';
import type {FileItem} from '@/state/workspace/types';
import {buildPdfReadyMarkdown, convertReport} from './convertReport';

const toasts: string[] = [];
let server: TestServer;
const named = (file_name?: string) => ({meta: {file_name}}) as FileItem;
const run = (format: 'pdf' | 'docx', file: FileItem | null) =>
  convertReport({format, file, markdown: '# 报告', accessToken: 'T1', failureToast: '导出失败'});

beforeEach(() => {
  muteConsole();
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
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
    body: {markdown: buildPdfReadyMarkdown('# 报告'), filename, pdf_engine: 'xelatex'},
  });
});

it('gives the document the name that the service chose', async () => {
  expect(await run('pdf', named('a.md'))).toEqual({
    filename: 'document.pdf',
    mimeType: 'application/pdf',
    base64: 'QQ==',
  });
  server.replyWith({data: {contentBase64: 'QQ==', filename: '报告.docx', mimeType: 'x/y'}});
  expect(await run('docx', named('a.md'))).toMatchObject({filename: '报告.docx', mimeType: 'x/y'});
});

it.each([
  ['refuses', json({error: 'no'}, 500)],
  ['gives no document', json({data: {}})],
])('tells when the service %s', async (_case, reply) => {
  server.replyWith(() => reply);
  expect(await run('docx', named('a.md'))).toBeUndefined();
  expect(toasts).toEqual(['导出失败']);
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
