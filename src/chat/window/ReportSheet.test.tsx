import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {createFixedSource} from '@/state/chat/messageSource';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ReportSheet} from './ReportSheet';

it('keeps every closed report closed, and shows none of another chat', async () => {
  jest.useFakeTimers();
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <ReportSheet source={createFixedSource([])} mode="normal" chatId={12} mobileNavigation={null} />
      </MessageSurroundings>
    </ColorThemeProvider>,
  );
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
