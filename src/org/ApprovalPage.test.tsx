import {act, fireEvent, screen, waitFor} from '@testing-library/react-native';
import {setGlobalToastAdapter} from '@/core/toast';
import {noteUserAct} from '@/core/userMoves';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {tellMoment} from '@/state/freshness/freshness';
import {ApprovalPage} from './ApprovalPage';

// Counts how often the table is drawn, and draws it.
const mockDrawn = jest.fn();
jest.mock('./parts/DataTable', () => {
  const table = jest.requireActual<typeof import('./parts/DataTable')>('./parts/DataTable');
  const DataTable: typeof table.DataTable = props => {
    mockDrawn();
    return table.DataTable(props);
  };
  return {...table, DataTable};
});

/** Applications are shown to the staff alone. */
const forStaff =
  (answer: (request: SentRequest) => Response | Promise<Response>) => (request: SentRequest) =>
    request.path.startsWith('/user-info')
      ? json({user_id: 'u1', email: 'admin@quenmark.example'})
      : answer(request);

it('draws its table once for twenty edits, with the answer to the last', async () => {
  muteConsole();
  const answers: (() => void)[] = [];
  const answer = ({path}: SentRequest) => {
    const email = new URLSearchParams(path.split('?')[1]).get('email');
    const reply = json({items: [{id: 1, email: email ?? 'first', approval_status: 'pending'}], total: 1});
    return email ? new Promise<Response>(resolve => answers.push(() => resolve(reply))) : reply;
  };
  new TestServer().replyWith(forStaff(answer));
  await renderSignedIn(<ApprovalPage />);
  await screen.findByText('邮箱：first');

  mockDrawn.mockClear();
  for (let edit = 1; edit <= 20; edit++)
    fireEvent.changeText(screen.getByPlaceholderText('搜索邮箱'), `a${edit}`);
  await waitFor(() => expect(answers).toHaveLength(20));
  for (const answer of [...answers.slice(10), ...answers.slice(0, 10)]) await act(async () => answer());
  expect(screen.getByText('邮箱：a20')).toBeTruthy();
  expect(mockDrawn).toHaveBeenCalledTimes(1);
});

it('finds those who wait on every page', async () => {
  muteConsole();
  const applications = Array.from({length: 130}, (_, id) => ({
    id,
    email: `a${id}`,
    user_type: 'organization',
    approval_status: id % 60 === 59 ? 'pending' : 'approved',
  }));
  const server = new TestServer();
  const answer = ({path}: SentRequest) => {
    const query = new URLSearchParams(path.split('?')[1]);
    const page = Number(query.get('page'));
    if (query.get('email')) return json({items: [], total: 0});
    return json({items: applications.slice((page - 1) * 20, page * 20), total: applications.length});
  };
  server.replyWith(forStaff(answer));
  await renderSignedIn(<ApprovalPage />);
  fireEvent.press(screen.getByRole('radio', {name: '待审批'}));
  await screen.findByText('共 2 条记录，第 1 / 1 页');
  expect(screen.getByText('邮箱：a59')).toBeTruthy();
  expect(screen.getByText('邮箱：a119')).toBeTruthy();
  expect(screen.getAllByText('类型：组织')).toHaveLength(2);

  // Nobody is told that there are none while a search hides them.
  fireEvent.changeText(screen.getByPlaceholderText('搜索邮箱'), 'x');
  await screen.findByText('没有符合条件的注册申请');
  fireEvent.press(screen.getByText('显示全部'));
  await screen.findByText('共 130 条记录，第 1 / 7 页');
});

it('counts nothing that it could not read, and tells of it once however often it asks again', async () => {
  muteConsole();
  const toast = jest.fn();
  setGlobalToastAdapter({show: toast});
  const server = new TestServer();
  server.replyWith(forStaff(() => json({}, 500)));
  await renderSignedIn(<ApprovalPage />);
  fireEvent.press(await screen.findByText('重试'));
  const asked = () => server.requests.filter(({path}) => path.startsWith('/auth/registrations'));
  await waitFor(() => expect(asked()).toHaveLength(2));
  await screen.findByText('重试');
  expect(screen.getByText('共 -- 条记录')).toBeTruthy();
  expect(toast.mock.calls.filter(([text]) => text === '加载注册信息失败')).toHaveLength(1);
});

it('does not undo what a colleague has decided since', async () => {
  muteConsole();
  let approval_status = 'pending';
  const server = new TestServer();
  server.replyWith(forStaff(() => json({items: [{id: 1, email: 'a', approval_status}], total: 1})));
  await renderSignedIn(<ApprovalPage />);
  const refusal = await screen.findByText('拒绝');
  approval_status = 'approved';
  fireEvent.press(refusal);
  const sent = () => server.requests.filter(({path}) => path.startsWith('/auth/registrations'));
  // The list, and the one application, whose row says it now.
  await screen.findByText('审批时间：-');
  expect(await screen.findAllByText('已通过')).toHaveLength(2);
  expect(sent().map(({method}) => method)).toEqual(['GET', 'GET']);
});

it('keeps a decided applicant in his place, and sends nothing for one whom no contact names', async () => {
  muteConsole();
  const waiting = [
    {id: 1, email: 'a@x.cn', approval_status: 'pending'},
    {id: 2, phone: '8613800138000', approval_status: 'pending'},
    {id: 3, email: '', approval_status: 'pending'},
  ];
  const server = new TestServer();
  server.replyWith(forStaff(() => json({items: waiting, total: 3})));
  await renderSignedIn(<ApprovalPage />);
  await screen.findByText('无邮箱和手机号，无法审批');
  server.requests = [];
  fireEvent.press(screen.getByRole('radio', {name: '待审批'}));
  await waitFor(() => expect(server.requests).toHaveLength(1));
  await act(settle);
  const decided = () => server.requests.filter(({method}) => method === 'POST').map(({body}) => body);
  expect(screen.getAllByText('通过')).toHaveLength(2);
  fireEvent.press(screen.getAllByText('通过')[0]!);
  await act(settle);
  await act(settle);
  expect(screen.getAllByText('通过')).toHaveLength(1);
  expect(screen.getByText('邮箱：a@x.cn')).toBeTruthy();
  expect(decided()).toEqual([{email: 'a@x.cn', approval_status: 'approved'}]);
});

it("brings the next applicant under nobody's pointer while the list is read again", async () => {
  muteConsole();
  const rows = ['a@x.cn', 'b@x.cn'].map((email, id) => ({id, email, approval_status: 'pending'}));
  const server = new TestServer();
  const answer = ({method, path}: SentRequest) => {
    if (method === 'POST') rows[0]!.approval_status = 'approved';
    const email = new URLSearchParams(path.split('?')[1]).get('email');
    const items = rows.filter(row => !email || row.email === email).map(row => ({...row}));
    return json({items, total: items.length});
  };
  server.replyWith(forStaff(answer));
  await renderSignedIn(<ApprovalPage />);
  fireEvent.press(screen.getByRole('radio', {name: '待审批'}));
  await screen.findByText('共 2 条记录，第 1 / 1 页');

  noteUserAct();
  fireEvent.press(screen.getAllByText('通过')[0]!);
  await act(settle);
  act(() => tellMoment('returned', {awayMs: 10_000}));
  await act(settle);
  await act(settle);
  expect(screen.getByText('邮箱：a@x.cn')).toBeTruthy();
  await screen.findByText('共 1 条记录，第 1 / 1 页', {}, {timeout: 3000});
  expect(screen.queryByText('邮箱：a@x.cn')).toBeNull();
});
