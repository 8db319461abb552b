import {act, render, renderHook} from '@testing-library/react-native';
import type {PropsWithChildren} from 'react';
import {TestServer} from '@/core/request/testServer';
import {AuthProvider} from '@/core/session/AuthProvider';
import type {NavigationContext} from './NavigationContext';
import {NavigationProvider, useNavigationContext} from './NavigationProvider';

const Stores = ({children}: PropsWithChildren) => (
  <AuthProvider>
    <NavigationProvider>{children}</NavigationProvider>
  </AuthProvider>
);

beforeEach(() => {
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  new TestServer();
});

it('names itself when it is missing', () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  expect(() => renderHook(() => useNavigationContext())).toThrow(
    'useNavigationContext must be used within a NavigationProvider',
  );
});

it('redraws the composer alone while somebody types, however many chats there are', () => {
  let store!: NavigationContext;
  const drawn = {list: 0, composer: 0};
  const List = () => {
    useNavigationContext(workspace => workspace.conversations);
    drawn.list += 1;
    return null;
  };
  const Composer = () => {
    store = useNavigationContext();
    drawn.composer += 1;
    return null;
  };
  render(
    <Stores>
      <List />
      <Composer />
    </Stores>,
  );
  act(() => store.setConversations(Array.from({length: 1000}, (_, id) => ({id, name: `${id}`}))));
  Object.assign(drawn, {list: 0, composer: 0});
  for (const text of ['帮', '帮我', '帮我找']) act(() => store.setChatInput(text));
  expect(drawn).toEqual({list: 0, composer: 3});
});
