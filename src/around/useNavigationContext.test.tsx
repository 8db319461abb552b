import {act, renderHook} from '@testing-library/react-native';
import {AuthProvider} from '@/core/session/AuthProvider';
import {changeComposerDraft} from '@/state/chat/composerDrafts';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {TestServer} from '@/testing/testServer';
import {useNavigationContext} from '@/components';

it('holds what is written in the open chat, and puts a text beside it', () => {
  muteConsole();
  new TestServer().replyWith({});
  const {result} = renderHook(() => useNavigationContext(), {
    wrapper: ({children}) => (
      <AuthProvider>
        <NavigationProvider>{children}</NavigationProvider>
      </AuthProvider>
    ),
  });
  const {setChatInput, onConversationSelect} = result.current;
  const textAfter = (change: () => void) => {
    act(change);
    return result.current.chatInput;
  };
  const open = (id: number) => onConversationSelect({id, name: ''});

  expect(textAfter(() => setChatInput('找采购商'))).toBe('找采购商');
  expect(textAfter(() => open(7))).toBe('');
  expect(textAfter(() => changeComposerDraft(7, () => ({text: '报价'})))).toBe('报价');
  expect(textAfter(() => setChatInput('背调'))).toBe('报价\n背调');
  // As a screen does that opens another chat: the user's words stay in each.
  expect(textAfter(() => (open(8), setChatInput('')))).toBe('');
  expect(textAfter(() => (open(7), setChatInput('')))).toBe('报价\n背调');
  expect(textAfter(() => setChatInput(text => text.replace('报价', '价格')))).toBe('价格\n背调');
  expect(textAfter(() => open(-1))).toBe('找采购商');
});
