import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {useState} from 'react';
import type {EmailAccount, MailboxProvider} from '@/api/email';
import {EmailContext} from '@/state/email/EmailProvider';
import {createEmailStore} from '@/state/email/emailStore';
import {muteConsole} from '@/testing/muteConsole';
import {settle} from '@/testing/testWorkspace';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {AccountColumn} from './AccountColumn';

const ACCOUNTS = ['a@x.cn', 'b@x.cn'].map((email, id) => ({id, email}) as EmailAccount);

let store: ReturnType<typeof createEmailStore>['store'];
let answer: () => void;
const loadFolders = jest.fn();
const untilAnswered = () => new Promise<void>(resolve => (answer = resolve));

const select = (place: number) =>
  act(() => store.setState({selectedEmailAccount: ACCOUNTS[place]!, foldersPhase: 'read'}));
const press = async (name: string) => {
  fireEvent.press(screen.getAllByRole('button', {name}).at(-1)!);
  await act(settle);
};
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

function Column() {
  const [toUnbind, setToUnbind] = useState<EmailAccount | null>(null);
  return <AccountColumn {...{isStacked: false, loadFolders, toUnbind, setToUnbind}} />;
}

beforeEach(async () => {
  muteConsole();
  store = createEmailStore().store;
  store.setState({
    emailAccounts: ACCOUNTS,
    accountsPhase: 'read',
    emailProviders: [{id: 1, name: '163'} as MailboxProvider],
    providersPhase: 'read',
    removeEmailAccount: untilAnswered,
    addEmailAccount: untilAnswered,
  });
  render(
    <ColorThemeProvider>
      <EmailContext.Provider value={store}>
        <Column />
      </EmailContext.Provider>
    </ColorThemeProvider>,
  );
  await act(settle);
});

it('goes on asking about one mailbox when another one has gone', async () => {
  select(0);
  await press('解绑邮箱');
  await press('解绑');
  await press('取消');
  select(1);
  await press('解绑邮箱');
  await act(async () => answer());
  expect(screen.getByText(/确定要解绑邮箱 “b@x.cn” 吗/)).toBeTruthy();
});

it('reads folders that did not come when their mailbox is pressed again', async () => {
  select(0);
  await press('a@x.cn');
  expect(loadFolders).not.toHaveBeenCalled();
  act(() => store.setState({foldersPhase: 'failed', selectedEmailFolder: {name: 'INBOX', selectable: true}}));
  await press('a@x.cn');
  expect(loadFolders).toHaveBeenCalledWith(ACCOUNTS[0]);
});

it('keeps what is typed for the next mailbox while the last one is added', async () => {
  await press('添加邮箱');
  await press('选择邮箱服务商');
  fireEvent.press(screen.getByText('163'));
  type('邮箱地址', 'c@x.cn');
  type('授权码', '1234');
  await press('添加');
  await press('关闭');
  await press('添加邮箱');
  type('邮箱地址', 'd@x.cn');
  type('授权码', '5678');
  await act(async () => answer());
  expect(screen.getByLabelText('邮箱地址').props.value).toBe('d@x.cn');
  expect(screen.getByLabelText('授权码').props.value).toBe('5678');
});

it("keeps a mailbox's code over a closed dialog, until it has worked or is given up", async () => {
  const code = () => screen.getByLabelText('授权码').props.value;
  const reopen = async (leave: string) => {
    await press(leave);
    await press('添加邮箱');
  };
  await press('添加邮箱');
  type('授权码', '1234');
  await reopen('关闭');
  expect(code()).toBe('1234');
  await reopen('取消');
  expect(code()).toBe('');

  await press('选择邮箱服务商');
  fireEvent.press(screen.getByText('163'));
  type('邮箱地址', 'c@x.cn');
  type('授权码', '5678');
  await press('添加');
  await press('关闭');
  await act(async () => answer());
  await press('添加邮箱');
  expect(code()).toBe('');
});
