import {act, renderHook} from '@testing-library/react-native';
import type {PropsWithChildren} from 'react';
import {AuthProvider} from '@/core/session/AuthProvider';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {SharingContext} from '@/state/sharing/SharingContext';
import {createSharingStore} from '@/state/sharing/sharingStore';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {useShareLink} from './useShareLink';

it('shows the link that was asked for last, whatever comes of the one before', async () => {
  muteConsole();
  const {store} = createSharingStore();
  const answers: ((hash: string) => void)[] = [];
  store.setState({
    chatSharingMode: true,
    createSharing: () =>
      new Promise(resolve => {
        answers.push(hash => resolve({group: {id: 1, meta: {hash}}} as never));
      }),
  });
  const Stores = ({children}: PropsWithChildren) => (
    <AuthProvider>
      <NavigationProvider>
        <ChatProvider>
          <SharingContext.Provider value={store}>{children}</SharingContext.Provider>
        </ChatProvider>
      </NavigationProvider>
    </AuthProvider>
  );
  const {result} = renderHook(useShareLink, {wrapper: Stores});

  act(() => void result.current.createLink());
  act(() => result.current.closeLink());
  act(() => void result.current.createLink());
  await act(async () => answers[0]!('first'));
  expect(result.current.link).toBe('');
  expect(store.getState().chatSharingMode).toBe(true);

  await act(async () => answers[1]!('second'));
  expect(result.current.link).toMatch(/second$/);
  expect(store.getState().chatSharingMode).toBe(false);
});
