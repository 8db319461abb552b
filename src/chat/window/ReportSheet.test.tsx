import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage, ChatMode} from '@/state/chat/types';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ReportSheet} from './ReportSheet';

function drawSheet(messages: ChatMessage[] = [], mode: ChatMode = 'normal') {
  jest.useFakeTimers();
  const source = createFixedSource(messages);
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <ReportSheet source={source} mode={mode} chatId={12} mobileNavigation={null} />
      </MessageSurroundings>
    </ColorThemeProvider>,
  );
  return source;
}

it('keeps every closed report closed, and shows none of another chat', async () => {
  drawSheet();
  const announce = (chatId: number, mid: number) =>
    act(async () => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId, mid}));
  for (const mid of [1, 2]) {
    await announce(12, mid);
    fireEvent.press(screen.getAllByLabelText('关闭')[0]!);
    await act(() => jest.advanceTimersByTimeAsync(1000));
  }
  await announce(12, 1);
  await announce(13, 3);
  expect(screen.queryByText('暂无报告内容')).toBeNull();
});

it('shows the report whose card was pressed, where an answer has two', async () => {
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('法国全文'));
  drawSheet([
    {id: 5, type: 'SYSTEM', message: '', report_key: 'u1/de.md', report_markdown: '德国全文'} as ChatMessage,
  ]);
  const press = (reportKey: string) =>
    act(async () =>
      emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId: 12, mid: 5, reportKey, isAsked: true}),
    );

  await press('u1/fr.md');
  expect(await screen.findAllByText('法国全文')).not.toHaveLength(0);
  await press('u1/de.md');
  expect(screen.getAllByText('德国全文')).not.toHaveLength(0);
});

describe('where answers write several reports', () => {
  const report = (key: string) => JSON.stringify({type: 'report', index: 0, key});
  const answer = (id: number, ...keys: string[]): ChatMessage => ({
    id,
    type: 'SYSTEM',
    report_key: keys.findLast(Boolean),
    actions: keys.map(report),
  });
  const open = (mid: number) =>
    act(async () => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId: 12, mid, isAsked: true}));

  beforeEach(() => {
    jest
      .spyOn(globalThis, 'fetch')
      .mockImplementation(
        async address => new Response(`${/acme|nordwind/.exec(String(address))?.[0]} 全文`),
      );
  });

  it.each([
    ['its newest text, though the answer with that has gone on to another', 1, 'acme 全文'],
    ['nothing of the one before where it was stopped', 4, '暂无报告内容'],
  ])('shows of a report %s', async (_what, mid, text) => {
    drawSheet([
      answer(1, 'acme'),
      answer(2, 'nordwind'),
      answer(3, 'acme', 'nordwind'),
      answer(4, 'other', ''),
    ]);
    await open(mid);
    expect(await screen.findAllByText(text)).not.toHaveLength(0);
  });

  it('stays with the one that is read when its answer begins the next', async () => {
    const source = drawSheet([{...answer(5, ''), report_generating: true, report_preview_markdown: 'acme'}]);
    await open(5);
    // All that a phone has missed while it slept comes at once.
    await act(async () => {
      source.update(() => [{...answer(5, 'acme'), report_preview_markdown: 'acme 全文'}]);
      const next = {report_generating: true, report_preview_markdown: 'nordwind'};
      source.update(() => [{...answer(5, 'acme', ''), ...next}]);
    });
    expect(await screen.findAllByText('acme 全文')).not.toHaveLength(0);
    expect(screen.queryByText('nordwind')).toBeNull();
  });

  it('stays with the one that is read when a list brings that and the next together', async () => {
    const source = drawSheet([{...answer(5, ''), report_generating: true, report_preview_markdown: 'acme'}]);
    await open(5);
    await act(async () => source.update(() => [answer(5, 'acme', 'nordwind')]));
    expect(await screen.findAllByText('acme 全文')).not.toHaveLength(0);
    expect(screen.queryByText('nordwind 全文')).toBeNull();
  });
});

it.each(['normal', 'sharing'] as const)('says that a report was deleted (%s)', async mode => {
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json({error: '文件不存在'}, {status: 404}));
  drawSheet([{id: 5, type: 'SYSTEM', message: '', report_key: 'u1/de.md'} as ChatMessage], mode);
  await act(async () => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId: 12, mid: 5}));
  expect(await screen.findByText('该报告已被删除，或您已无权查看')).toBeTruthy();
  expect(screen.queryByText('重试')).toBeNull();
});
