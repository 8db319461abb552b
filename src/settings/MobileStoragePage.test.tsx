import {fireEvent, render, screen} from '@testing-library/react-native';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {muteConsole} from '@/testing/muteConsole';
import {nativeFaultsOf} from '@/testing/nativeFaults';
import {navigation} from '@/testing/testNavigation';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {MobileStoragePage} from './MobileStoragePage';

it('counts the stored chats and clears them', async () => {
  muteConsole();
  await getGlobalStorageManager().set('chat_messages_1', ['x'.repeat(1020)], {namespace: 'chat'});
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <MobileStoragePage navigation={navigation} />
      </MessageSurroundings>
    </ColorThemeProvider>,
  );
  await screen.findByText(/^聊天缓存总占用：2(\.0+)? KB$/);
  expect(nativeFaultsOf(screen.toJSON())).toEqual([]);

  fireEvent.press(screen.getByText('清除聊天缓存'));
  await screen.findByText('聊天缓存总占用：0 B');
});
