import {act, renderHook} from '@testing-library/react-native';
import {Profiler, type PropsWithChildren} from 'react';
import {AuthProvider} from '@/core/session/AuthProvider';
import {TestServer} from '@/testing/testServer';
import {NavigationProvider, useNavigationContext} from './NavigationProvider';

const Stores = ({children}: PropsWithChildren) => (
  <AuthProvider>
    <NavigationProvider>{children}</NavigationProvider>
  </AuthProvider>
);

beforeEach(() => {
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  new TestServer().replyWith({});
});

it('names itself when it is missing', () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  expect(() => renderHook(() => useNavigationContext())).toThrow(
    'useNavigationContext must be used within a NavigationProvider',
  );
});

const List = () => {
  useNavigationContext(workspace => workspace.conversations);
  return null;
};

const Filter = () => {
  useNavigationContext(workspace => workspace.specificUserId);
  return null;
};

it('redraws a filter alone while somebody types in it, however many chats there are', () => {
  const drawn = jest.fn();
  const {result} = renderHook(() => useNavigationContext(), {
    wrapper: ({children}) => (
      <Stores>
        <Profiler id="list" onRender={drawn}>
          <List />
        </Profiler>
        <Profiler id="filter" onRender={drawn}>
          <Filter />
        </Profiler>
        {children}
      </Stores>
    ),
  });
  const {setConversations, setSpecificUserId} = result.current;
  act(() => setConversations(Array.from({length: 1000}, (_, id) => ({id, name: `${id}`}))));
  drawn.mockClear();
  for (const text of ['帮', '帮我', '帮我找']) act(() => setSpecificUserId(text));
  expect(drawn.mock.calls.map(([id]) => id)).toEqual(['filter', 'filter', 'filter']);
});
