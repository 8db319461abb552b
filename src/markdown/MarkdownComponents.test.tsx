import {fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {useEffect} from 'react';
import {Linking} from 'react-native';
import {setGlobalToastAdapter} from '@/core/toast';
import {signIn, TestServer} from '@/testing/testServer';
import {showDialog} from '@/device/dialog';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {CaptureContext} from '@/ui/pictures/useIsCaptured';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {StreamMarkdownWrapper, type MarkdownProps} from './MarkdownComponents';

jest.mock('@/device/dialog', () => ({showDialog: jest.fn()}));

// Counts how many texts are drawn, and draws them.
const mockDrawn = jest.fn();
jest.mock('./renderInlineChildren', () => {
  const {renderInlineChildren} =
    jest.requireActual<typeof import('./renderInlineChildren')>('./renderInlineChildren');
  return {
    renderInlineChildren: (...args: Parameters<typeof renderInlineChildren>) => {
      mockDrawn();
      return renderInlineChildren(...args);
    },
  };
});

// Tests lay nothing out: here everything is as wide as a phone and three lines high.
jest.mock('@/ui/layout/boxOf', () => ({boxOf: () => ({width: 358, height: 66})}));

let workspace: NavigationContext;
function Peek() {
  const store = useNavigationContext();
  useEffect(() => {
    workspace = store;
  });
  return null;
}

const view = (props: MarkdownProps) => (
  <ColorThemeProvider>
    <MessageSurroundings>
      <Peek />
      <StreamMarkdownWrapper {...props} />
    </MessageSurroundings>
  </ColorThemeProvider>
);
const open = (content: string) => render(view({content}));

const FILE = {id: 7, key: 'u1/report.md', user_id: 'u1', chat_id: 12, meta: {file_name: '报告'}};
let server: TestServer;

beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
  jest.mocked(showDialog).mockClear();
  await signIn('T1');
  server = new TestServer();
  server.replyWith(({path}: {path: string}) =>
    Response.json(
      path.startsWith('/files') ? {data: [FILE], total: 1, pageSize: 20} : {user_id: 'u1', data: []},
    ),
  );
});

it('copies a block of code as it is', async () => {
  const writeText = jest.fn(() => Promise.resolve());
  Object.defineProperty(globalThis.navigator, 'clipboard', {value: {writeText}, configurable: true});
  const toasts: string[] = [];
  setGlobalToastAdapter({show: text => toasts.push(text)});

  open('```js\r\nconst a = 1;\r\n\r\n  b();\r\n```');
  expect(screen.getByText('js')).toBeOnTheScreen();
  fireEvent.press(screen.getByText('复制'));
  await waitFor(() => expect(toasts).toEqual(['已复制到剪切板']));
  expect(writeText).toHaveBeenCalledWith('const a = 1;\r\n\r\n  b();');
});

const press = () => fireEvent.press(screen.getByText('这里'));

describe('a link', () => {
  it('opens an address in a sheet, which closes again', async () => {
    jest.spyOn(Linking, 'canOpenURL').mockResolvedValue(true);
    open('[这里](https://example.com/a)');
    press();
    fireEvent.press(await screen.findByText('关闭'));
    await waitFor(() => expect(screen.queryByText('https://example.com/a')).toBeNull());
  });

  it.each([
    ['cannot be opened', () => Promise.resolve(false), ['无法打开此链接', 'https://example.com/a']],
    ['fails', () => Promise.reject(new Error('no')), ['错误', '打开链接时发生错误']],
  ])('says when it %s', async (_what, answer, texts) => {
    jest.spyOn(Linking, 'canOpenURL').mockImplementation(answer);
    open('[这里](https://example.com/a)');
    press();
    await waitFor(() => expect(jest.mocked(showDialog).mock.lastCall?.slice(0, 2)).toEqual(texts));
  });

  it.each([
    ['mailto:eva@acme.de', 'mailto:eva@acme.de'],
    ['eva@acme.de', 'mailto:eva@acme.de'],
    ['tel:+4940123', 'tel:+4940123'],
  ])('to %s opens the program for it', async (url, opened) => {
    const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue();
    open(`[这里](${url})`);
    press();
    await waitFor(() => expect(openURL).toHaveBeenCalledWith(opened));
  });

  it.each(['www.acme.de', 'acme.de/products?a=1', 'HTTPS://acme.de'])(
    'to the site %s opens it',
    async url => {
      jest.spyOn(Linking, 'canOpenURL').mockResolvedValue(true);
      open(`[这里](${url})`);
      press();
      await screen.findByText('关闭');
    },
  );

  it('finds a generated file by its key, also one that the list does not hold yet', async () => {
    open('[这里](u1/report.md)');
    await waitFor(() => expect(workspace.userInfo?.user_id).toBe('u1'));
    press();
    await waitFor(() => expect(workspace.selectedFile?.id).toBe(7));
  });

  it('tells of a file that it is gone once the list has come without it', async () => {
    const toasts: string[] = [];
    setGlobalToastAdapter({show: text => toasts.push(text)});
    open('[这里](u1/deleted.md)');
    await waitFor(() => expect(workspace.files).toHaveLength(1));
    server.replyWith(() => Response.json({}, {status: 500}));
    press();
    await waitFor(() => expect(toasts).toEqual(['未找到该文件，请稍后重试']));
    server.replyWith(() => Response.json({data: [FILE], total: 1, pageSize: 20}));
    press();
    await waitFor(() => expect(toasts[1]).toBe('该文件已被删除，或您已无权查看'));
  });
});

it('draws only the end of a growing text again, and nothing for an equal one', () => {
  const text = Array.from({length: 100}, (_, index) => `第 ${index} 段`).join('\n\n');
  const {rerender} = open(text);
  mockDrawn.mockClear();
  rerender(view({content: `${text}，还有`}));
  expect(screen.getByText('第 99 段，还有')).toBeOnTheScreen();
  expect(mockDrawn).toHaveBeenCalledTimes(1);
  rerender(view({content: `${text}，还有`, deferMermaidRender: true}));
  expect(mockDrawn).toHaveBeenCalledTimes(1);
});

it('numbers a list from its start and keeps the cells of a short row in place', () => {
  open(
    '3. 三\n4. 四\n\n| 公司 | 国家 |\n|--|--|\n| A GmbH |\n| B Ltd | 德国 |\n\n**重点：**价格 $100，折后 $80',
  );
  expect(screen.getByText('3.')).toBeOnTheScreen();
  expect(screen.getByText('重点：')).toHaveStyle({fontWeight: '700'});
  expect(screen.getByText(/\$100，折后 \$80/)).toBeOnTheScreen();
  expect(screen.getByText(' ', {normalizer: text => text})).toBeOnTheScreen();
});

it('leaves the lines of a cell to their own direction, unless its column is aligned', () => {
  open('| a | b |\n|--|--:|\n| شركة | 42 |');
  expect(screen.getByText('شركة')).not.toHaveStyle({textAlign: 'left'});
  expect(screen.getByText('42')).toHaveStyle({textAlign: 'right'});
});

it('draws each cell of a table twice at most, to give its row one height', () => {
  const cell = '硬质合金刀具、铣刀与数控机床的配件，以及阀门';
  const row = `|${` ${cell} |`.repeat(6)}\n`;
  mockDrawn.mockClear();
  open(`${row}|${'--|'.repeat(6)}\n${row.repeat(49)}`);
  expect(screen.getAllByText(cell)).toHaveLength(300);
  expect(mockDrawn.mock.calls.length).toBeLessThanOrEqual(600);
});

it('leaves nothing to be scrolled or pressed in a picture', () => {
  const wide = '宽'.repeat(30);
  const content = `| a | b | c |\n|---|---|---|\n| ${wide} | ${wide} | ${wide} |

\`\`\`js
const a = 1;
\`\`\`

\`\`\`mermaid
pie title 来源国
\`\`\``;
  open(content);
  expect(screen.getByLabelText('向右滚动表格')).toBeTruthy();
  expect(screen.getByText('复制')).toBeTruthy();
  render(<CaptureContext value>{view({content})}</CaptureContext>);
  expect(screen.queryAllByRole('button')).toEqual([]);
  expect(screen.getByText('pie title 来源国')).toBeTruthy();
});
