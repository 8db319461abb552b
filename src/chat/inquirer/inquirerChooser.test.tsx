import {act, fireEvent, screen} from '@testing-library/react-native';
import {useLayoutEffect} from 'react';
import {Text} from 'react-native';
import type {Inquirer} from '@/api/inquirers';
import {setOneTalkLoggedIn} from '@/onetalk/loginState';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {json, TestServer} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {InquirerChooser} from './InquirerChooser';
import {useInquirerLink} from './useInquirerLink';

const HINT = '搜索询盘人姓名或最近消息内容';
const inquirers = [{id: 1, inquirer_name: 'Li'}] as Inquirer[];
let finishLink: () => void;

function Chat() {
  const workspace = useWorkspaceStore();
  const link = useInquirerLink('append');
  useLayoutEffect(() => {
    workspace.setState({
      async getAllInquirer(show) {
        show?.(inquirers);
        return inquirers;
      },
      handleLinkInquirer: () => new Promise(resolve => (finishLink = () => resolve(undefined))),
    });
  }, [workspace]);
  return (
    <>
      <Text onPress={link.openLinkInquirerDialog}>关联</Text>
      <Text onPress={link.closeChooser}>放弃</Text>
      <InquirerChooser link={link} />
    </>
  );
}

const press = async (text: string) => {
  fireEvent.press(screen.getByText(text));
  await act(settle);
};

beforeEach(async () => {
  muteConsole();
  new TestServer().replyWith(() => json({data: []}));
  setOneTalkLoggedIn(true);
  await renderSignedIn(
    <ChatProvider>
      <Chat />
    </ChatProvider>,
  );
  await press('关联');
});

it('begins each search anew', async () => {
  fireEvent.changeText(screen.getByLabelText(HINT), 'Wang');
  expect(screen.queryByText('Li')).toBeNull();
  await press('放弃');
  await press('关联');
  expect(screen.getByText('Li')).toBeTruthy();
});

it('stays open when a link is made that was chosen before it was closed', async () => {
  await press('Li');
  await press('放弃');
  await press('关联');
  await act(async () => finishLink());
  expect(screen.getByLabelText(HINT)).toBeTruthy();
});
