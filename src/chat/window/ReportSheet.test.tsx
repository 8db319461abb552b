import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage, ChatMode} from '@/state/chat/types';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ReportSheet} from './ReportSheet';

function drawSheet(messages: ChatMessage[] = [], mode: ChatMode = 'normal') {
  jest.useFakeTimers();
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <ReportSheet source={createFixedSource(messages)} mode={mode} chatId={12} mobileNavigation={null} />
      </MessageSurroundings>
    </ColorThemeProvider>,
  );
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

it.each(['normal', 'sharing'] as const)('says that a report was deleted (%s)', async mode => {
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json({error: '文件不存在'}, {status: 404}));
  drawSheet([{id: 5, type: 'SYSTEM', message: '', report_key: 'u1/de.md'} as ChatMessage], mode);
  await act(async () => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId: 12, mid: 5}));
  expect(await screen.findByText('该报告已被删除，或您已无权查看')).toBeTruthy();
  expect(screen.queryByText('重试')).toBeNull();
});
