import {act, fireEvent, render, screen} from '@testing-library/react-native';
import type {ReactNode} from 'react';
import {View} from 'react-native';
import type {EmbeddedPageProps} from '@/device/views/EmbeddedPage';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {getMermaidPage, preprocessContent} from './mermaidPage';
import {MobileMermaidDiagram} from './MobileMermaidDiagram';

const mockPage = jest.fn<ReactNode, [EmbeddedPageProps]>(() => <View testID="page" />);
jest.mock('@/device/views/EmbeddedPage', () => ({
  EmbeddedPage: (props: EmbeddedPageProps) => mockPage(props),
}));

const view = (content: string) => (
  <ColorThemeProvider>
    <MobileMermaidDiagram content={content} isVerySmallScreen={false} />
  </ColorThemeProvider>
);

/** What the page that is shown now draws. */
function drawn() {
  const {source} = mockPage.mock.lastCall![0];
  return 'html' in source && /class="mermaid">\n([\s\S]*?)\n<\/div>/.exec(source.html)?.[1];
}

function boxAroundPage() {
  let box = screen.getByTestId('page').parent;
  while (box && typeof box.type !== 'string') box = box.parent;
  return box;
}

beforeEach(() => {
  jest.useFakeTimers();
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
});
afterEach(() => jest.useRealTimers());

it('draws a source as it is written, and as text only', () => {
  render(view('A[一（二）]--><b>“三”'));
  expect(drawn()).toBe('A[一（二）]--&gt;&lt;b&gt;“三”');
  fireEvent.press(screen.getByLabelText('View Source'));
  expect(screen.getByText('A[一（二）]--><b>“三”')).toBeOnTheScreen();
});

it.each([
  ['pie title 来源国\n“德国”：40', 'pie title 来源国\n"德国":40'],
  ['A【买家（德国）】 --> B[核对，去重]；', 'A[买家（德国）] --> B[核对，去重];'],
  ['A[买家(德国)] --> B[(库)]', 'A["买家(德国)"] --> B[(库)]'],
])('mends the unreadable source %s', (source, mended) => {
  expect(preprocessContent(source)).toBe(mended);
});

it('draws a source that changes once it is still, and shows its text at once', () => {
  const {rerender} = render(view('A'));
  fireEvent.press(screen.getByLabelText('View Source'));
  for (const text of ['AB', 'ABC', 'ABCD']) {
    rerender(view(text));
    expect(screen.getByText(text)).toBeOnTheScreen();
    act(() => jest.advanceTimersByTime(300));
  }
  expect(drawn()).toBe('A');
  act(() => jest.advanceTimersByTime(100));
  expect(drawn()).toBe('ABCD');
});

it('is as high as its page says, but never low, and takes no harm from other messages', () => {
  render(view('A'));
  for (const [message, height] of [
    ['no JSON', 300],
    ['{"type":"diagramHeight","height":150}', 200],
    ['{"type":"diagramHeight","height":480}', 480],
    ['{"type":"other"}', 480],
    ['null', 480],
  ] as const) {
    act(() => mockPage.mock.lastCall![0].onMessage?.(message, 'about:blank'));
    expect(boxAroundPage()).toHaveStyle({height});
  }
});

it('builds a page once while it is among the last twenty', () => {
  const first = getMermaidPage('第 0 图\n');
  for (let diagram = 1; diagram < 20; diagram++) getMermaidPage(`第 ${diagram} 图`);
  expect(getMermaidPage('第 0 图')).toBe(first);
  getMermaidPage('第 20 图');
  expect(getMermaidPage(' 第 0 图')).not.toBe(first);
});

it('says when the drawing library did not come, and tries again when asked', () => {
  render(view('A'));
  act(() => mockPage.mock.lastCall![0].onMessage!('{"type":"error","message":"mermaid is not defined"}', ''));
  expect(screen.queryByTestId('page')).toBeNull();
  fireEvent.press(screen.getByText('重试'));
  expect(screen.getByTestId('page')).toBeOnTheScreen();
});
