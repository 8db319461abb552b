import {NavigationContext as RouteContext} from '@react-navigation/native';
import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {Alert, AppState, Linking} from 'react-native';
import {useContext, useEffect, useLayoutEffect, useState, type ContextType, type ReactElement} from 'react';
import type {StoreApi} from 'zustand';
import {loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {AuthProvider} from '@/core/session/AuthProvider';
import {setGlobalToastAdapter} from '@/core/toast';
import type {MobileNavigation} from '@/navigation/navigate';
import {ChatProvider, useChatContext} from '@/state/chat/ChatProvider';
import type {ChatContextValue} from '@/state/chat/types';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {CustomerContext, CustomerProvider} from '@/state/customers/CustomerProvider';
import type {CustomerContextValue, ProspectCompany, ProspectTag} from '@/state/customers/types';
import {tellMoment} from '@/state/freshness/freshness';
import {OrgProvider} from '@/state/org/OrgProvider';
import {NavigationProvider, useNavigationContext} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ChatCardPage} from './ChatCardPage';
import {CompanyBasicDetailPage, CompanyBasicDetailPageInChat} from './CompanyDetailPage';
import {CustomerPage} from './CustomerPage';
import {CompanyBasicDetail} from './detail/CompanyBasicDetail';

/** A screen's way to others, which tells what was opened and whether the screen is in front. */
function phoneScreen() {
  const listeners = {focus: new Set<() => void>(), blur: new Set<() => void>()};
  const navigation = {
    navigate: jest.fn(),
    goBack: jest.fn(),
    canGoBack: () => true,
    reset: jest.fn(),
    addListener(event: 'focus' | 'blur', listener: () => void) {
      listeners[event].add(listener);
      return () => listeners[event].delete(listener);
    },
  } satisfies MobileNavigation;
  const tell = (event: 'focus' | 'blur') => act(() => listeners[event].forEach(listener => listener()));
  return {navigation, tell};
}

let server: TestServer;
let user: object;
let companies: ProspectCompany[];
let points: number | undefined;
let tags: ProspectTag[];
let store: StoreApi<CustomerContextValue>;
let viewMember: (userId: string | null) => void;
/** What the composer is to take over. */
let takeIntent: ChatContextValue['consumePendingComposerIntent'];
const toasts: string[] = [];

const mine = (id: number, more: Partial<ProspectCompany> = {}): ProspectCompany => ({
  id,
  user_id: 'u1',
  display_name: `公司${id}`,
  is_read: true,
  ...more,
});

function reply({method, path}: SentRequest): Response {
  const [route = ''] = path.split('?');
  if (route.startsWith('/user-info')) return json(user);
  if (route === '/users/u1/points')
    return json({data: {available_points: points}}, points === undefined ? 500 : 200);
  if (route === '/organization/7/users') return json({items: [{user_id: 'u2', status: 'active'}]});
  if (route === '/prospect/companies') return json({data: companies, total: companies.length});
  if (route === '/prospect/tags' && method === 'GET') return json({data: tags});
  const company = companies.find(({id}) => route === `/prospect/companies/${id}`);
  if (company) return json({data: company});
  if (method !== 'GET') return json({data: {id: 1}});
  return json({data: [], items: []});
}

/** Lets the test reach the stores as other screens do. */
function Peek() {
  const customers = useContext(CustomerContext);
  const setViewedMember = useNavigationContext(workspace => workspace.setSelectedOrgMemberUserId);
  const consumeIntent = useChatContext(chat => chat.consumePendingComposerIntent);
  useLayoutEffect(() => {
    if (customers) store = customers;
    viewMember = setViewedMember;
    takeIntent = consumeIntent;
  }, [customers, setViewedMember, consumeIntent]);
  return null;
}

const title = (name: string) => screen.queryAllByRole('heading', {name});

async function open(page: ReactElement) {
  const Stores = [
    ColorThemeProvider,
    AuthProvider,
    ChatProvider,
    CreditProvider,
    NavigationProvider,
    CustomerProvider,
    OrgProvider,
  ];
  const content = (
    <>
      <Peek />
      {page}
    </>
  );
  render(Stores.reduceRight((inner, Store) => <Store>{inner}</Store>, content));
  await waitFor(() => expect(store.getState().companies).toHaveLength(companies.length));
  await act(async () => undefined);
}

const names = () => screen.queryAllByText(/^公司\d+$/).map(({props}) => String(props.children));
const sent = (method: string, part: string) =>
  server.requests.filter(request => request.method === method && request.path.includes(part));

beforeEach(async () => {
  muteConsole();
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  user = {user_id: 'u1'};
  companies = [mine(1), mine(2)];
  points = 500;
  tags = [];
  await signIn('T1');
  server = new TestServer();
  server.replyWith(reply);
});

describe('the list', () => {
  it('draws as much for 5,000 companies as for 50', async () => {
    const drawn: number[] = [];
    for (const count of [50, 5000]) {
      companies = Array.from({length: count}, (_, id) => mine(id + 1));
      await open(<CustomerPage />);
      drawn.push(names().length);
      screen.unmount();
    }
    expect(drawn[0]).toBeGreaterThan(5);
    expect(drawn[1]).toBe(drawn[0]);
  });

  it('draws one row again for one tick', async () => {
    await open(<CustomerPage />);
    const drawn: number[] = [];
    const nameOf = (id: number) => {
      drawn.push(id);
      return `公司${id}`;
    };
    const counted = Array.from({length: 2000}, (_, id) =>
      Object.defineProperty(mine(id), 'display_name', {get: () => nameOf(id)}),
    );
    act(() => store.getState().setCompanies(counted));
    fireEvent.press(screen.getByText('批量操作'));
    drawn.length = 0;
    fireEvent.press(screen.getByRole('checkbox', {name: '公司3'}));
    expect(new Set(drawn)).toEqual(new Set([3]));
    expect(screen.getByText('已选择 1')).toBeTruthy();
  });

  it('keeps the cards that are drawn when batch mode begins and ends', async () => {
    await open(<CustomerPage />);
    const card = screen.getByText('公司1');
    for (const press of ['批量操作', '退出批量操作']) {
      fireEvent.press(screen.getByText(press));
      expect(screen.getByText('公司1')).toBe(card);
    }
  });

  it('keeps a card open while the order changes, and closes it for batch mode', async () => {
    companies = [mine(1, {priority: 'p1'}), mine(2)];
    await open(<CustomerPage />);
    fireEvent.press(screen.getByText('公司1'));
    expect(screen.getByText('联系人待挖掘')).toBeTruthy();
    act(() => store.getState().setCompanyListSortMode('priority_asc'));
    expect(names()).toEqual(['公司2', '公司1']);
    expect(screen.getByText('联系人待挖掘')).toBeTruthy();
    fireEvent.press(screen.getByText('批量操作'));
    fireEvent.press(screen.getByText('退出批量操作'));
    expect(screen.queryByText('联系人待挖掘')).toBeNull();
  });

  describe('while its later pages are on their way', () => {
    let answerRest: (isThere: boolean) => Promise<void>;
    const selectAll = () => fireEvent.press(screen.getByText('全选'));

    beforeEach(async () => {
      companies = Array.from({length: 50}, (_, at) => mine(at + 1));
      const answer = Promise.withResolvers<boolean>();
      server.replyWith(async (request: SentRequest) => {
        const page = Number(/companies\?page=(\d)/.exec(request.path)?.[1]);
        if (!page) return reply(request);
        if (page > 1 && !(await answer.promise)) return json({error: '没有权限'}, 403);
        const rows = Array.from({length: page > 2 ? 20 : 50}, (_, at) => mine(page * 50 - 49 + at));
        return json({data: rows, total: 120});
      });
      answerRest = isThere => act(async () => answer.resolve(isThere));
      await open(<CustomerPage />);
      fireEvent.press(screen.getByText('批量操作'));
      selectAll();
      expect(screen.getByText('已选择 0')).toBeTruthy();
      expect(screen.getByText('加载 50/120')).toBeTruthy();
    });

    it('selects all once they are there', async () => {
      await answerRest(true);
      expect(await screen.findByText('已选择 120')).toBeTruthy();
      expect(screen.getByRole('checkbox', {name: '全选', checked: true})).toBeTruthy();
    });

    it('selects none when that is called off', async () => {
      fireEvent.press(screen.getByRole('button', {name: '取消全选'}));
      await answerRest(true);
      await waitFor(() => expect(store.getState().companiesPhase).toBe('read'));
      expect(screen.getByText('已选择 0')).toBeTruthy();
    });

    it('selects none when the tag that it waits for is deleted elsewhere', async () => {
      const tag = {id: 1, name: '重点', user_id: 'u1'};
      act(() => {
        store.getState().setTags([tag]);
        store.getState().setCompanies(rows => rows.with(0, mine(1, {tags: [tag]})));
      });
      fireEvent.press(screen.getAllByText('重点')[0]!);
      expect(names()).toEqual(['公司1']);
      selectAll();
      expect(screen.getByRole('button', {name: '取消全选'})).toBeTruthy();
      act(() => store.getState().setTags([]));
      await answerRest(true);
      await waitFor(() => expect(store.getState().companiesPhase).toBe('read'));
      expect(screen.getByText('已选择 0')).toBeTruthy();
    });

    it('tells that it cannot, and tries again', async () => {
      await answerRest(false);
      await waitFor(() => expect(toasts).toEqual(['部分潜客加载失败，未能全选，请重试']));
      expect(screen.getByText('已选择 0')).toBeTruthy();
      selectAll();
      await waitFor(() => expect(toasts).toHaveLength(2));
      server.replyWith(reply);
      selectAll();
      expect(await screen.findByText('已选择 50')).toBeTruthy();
    });
  });

  it('tells of selected companies that a filter hides, and asks only about those in sight', async () => {
    tags = [{id: 1, name: '重点', user_id: 'u1'}];
    companies = [mine(1), mine(2), mine(3, {tags}), mine(4, {tags})];
    const {navigation} = phoneScreen();
    await open(<CustomerPage mobileNavigation={navigation} />);
    fireEvent.press(screen.getByText('批量操作'));
    for (const name of ['公司1', '公司3']) fireEvent.press(screen.getByRole('checkbox', {name}));
    fireEvent.press(screen.getAllByText('重点')[0]!);
    fireEvent.press(screen.getByText('全选'));
    expect(screen.getByText('已选择 3')).toBeTruthy();
    expect(screen.getByText('1 家未显示')).toBeTruthy();
    fireEvent.press(screen.getAllByText('追问')[0]!);
    expect(takeIntent()?.quotes?.map(quote => quote.type === 'company_basic' && quote.id)).toEqual([3, 4]);

    // Deleted elsewhere.
    act(() => store.getState().setCompanies(rows => rows.slice(1)));
    expect(screen.getByText('已选择 2')).toBeTruthy();
    expect(screen.queryByText(/未显示/)).toBeNull();
  });

  it.each([
    ['after a while', 120_000, () => undefined],
    ['after a long look elsewhere', 70_000, () => tellMoment('returned', {awayMs: 65_000})],
  ])('says %s who has a tag once it knows whom others have given it to', async (_moment, ms, comeBack) => {
    tags = [{id: 1, name: '重点', user_id: 'u1'}];
    companies = Array.from({length: 60}, (_, at) => mine(at + 1));
    const rest = Promise.withResolvers<void>();
    let isHeld = false;
    server.replyWith(async (request: SentRequest) => {
      const page = Number(/companies\?page=(\d)/.exec(request.path)?.[1]);
      if (!page) return reply(request);
      if (page > 1 && isHeld) await rest.promise;
      return json({data: companies.slice(page * 50 - 50, page * 50), total: 60});
    });
    await open(<CustomerPage />);
    await waitFor(() => expect(store.getState().companiesPhase).toBe('read'));
    const later = Date.now() + ms;
    jest.spyOn(Date, 'now').mockImplementation(() => later);
    companies = companies.with(54, mine(55, {tags}));
    isHeld = true;

    act(comeBack);
    fireEvent.press(screen.getByText('重点'));
    await waitFor(() => expect(sent('GET', 'companies?page=2')).toHaveLength(2));
    expect(names()).toEqual([]);
    expect(screen.queryByText(/没有潜客带有/)).toBeNull();
    rest.resolve();
    await waitFor(() => expect(names()).toEqual(['公司55']));
    jest.mocked(Date.now).mockRestore();
  });

  it('compares the whole book for a tag that was left chosen only in front, and after a minute away', async () => {
    tags = [{id: 1, name: '重点', user_id: 'u1'}];
    companies = Array.from({length: 60}, (_, at) => mine(at + 1));
    server.replyWith((request: SentRequest) => {
      const page = Number(/companies\?page=(\d)/.exec(request.path)?.[1]);
      return page ? json({data: companies.slice(page * 50 - 50, page * 50), total: 60}) : reply(request);
    });
    const {navigation, tell} = phoneScreen();
    const route = {...navigation, isFocused: () => true} as unknown as ContextType<typeof RouteContext>;
    await open(
      <RouteContext value={route}>
        <CustomerPage />
      </RouteContext>,
    );
    fireEvent.press(screen.getByText('重点'));
    const comparisons = () => sent('GET', 'companies?page=2').length;
    await waitFor(() => expect(comparisons()).toBe(2));

    const start = Date.now();
    const comeBack = async (at: number, awayMs: number) => {
      jest.spyOn(Date, 'now').mockImplementation(() => start + at);
      await act(async () => tellMoment('returned', {awayMs}));
      await act(() => new Promise(resolve => setTimeout(resolve, 50)));
    };
    await comeBack(50_000, 40_000);
    tell('blur');
    await comeBack(200_000, 120_000);
    expect(comparisons()).toBe(2);
    tell('focus');
    await waitFor(() => expect(comparisons()).toBe(3));
    jest.mocked(Date.now).mockRestore();
  });

  it('moves no company while the user ticks them', async () => {
    companies = [mine(1), mine(2)];
    await open(<CustomerPage />);
    fireEvent.press(screen.getByText('批量操作'));
    act(() => store.getState().setCompanies(rows => [mine(3, {priority: 'p1'}), ...rows]));
    expect(names()).toEqual(['公司1', '公司2', '公司3']);
    fireEvent.press(screen.getByText('退出批量操作'));
    expect(names()).toEqual(['公司3', '公司1', '公司2']);
  });

  it('shows an administrator one member at a time', async () => {
    user = {user_id: 'u1', org_id: 7, org_status: 'active', org_role: 'admin'};
    companies = [mine(1), mine(2, {user_id: 'u2'}), mine(3, {user_id: null})];
    tags = [
      {id: 1, name: '自己的', user_id: 'u1'},
      {id: 2, name: '成员的', user_id: 'u2'},
    ];
    await open(<CustomerPage />);
    await waitFor(() => expect(names()).toEqual(['公司1']));
    fireEvent.press(screen.getByText('自己的'));
    expect(screen.getByText('管理标签')).toBeTruthy();
    act(() => store.getState().toggleCompanySelected(1));
    act(() => viewMember('u2'));
    expect(names()).toEqual(['公司2']);
    expect(screen.getByText('成员的')).toBeTruthy();
    expect(screen.queryByText('管理标签')).toBeNull();
    expect(store.getState().selectedCount).toBe(0);
    // Whether it is new is for its owner to say.
    fireEvent.press(screen.getByText('公司2'));
    expect(sent('POST', '/read')).toEqual([]);
  });
});

const anna = (email_locked: boolean) => ({
  name: 'Anna',
  email: email_locked ? 'a***' : 'anna@x.de',
  email_locked,
});
const withPeople = (...key_contact: object[]) => [mine(1, {key_contact})];
const anyPayment = () => sent('POST', 'unlock-contacts');

it.each([
  ['addresses', [anna(true)], '解锁联系人邮箱', '联系人邮箱已解锁'],
  ['people', [], '挖掘联系人', '该公司的联系人已挖掘'],
  ['people with an address', [{name: 'Bo', email_locked: true}], '挖掘联系人', '该公司的联系人已挖掘'],
])('shows the %s that another device has paid for, and asks for no money', async (...row) => {
  const [, before, offer, text] = row;
  companies = withPeople(...before);
  const {navigation} = phoneScreen();
  await open(<CustomerPage mobileNavigation={navigation} />);
  fireEvent.press(screen.getByText('公司1'));
  companies = withPeople(anna(false));
  fireEvent.press(await screen.findByText(offer));
  expect(await screen.findByText('anna@x.de')).toBeTruthy();
  expect(toasts).toEqual([text]);
  expect(screen.queryByText(offer)).toBeNull();
  expect(anyPayment()).toEqual([]);
  expect(navigation.navigate).not.toHaveBeenCalled();
});

it('pays nothing before it knows what is there', async () => {
  companies = withPeople(anna(true));
  await open(<CustomerPage />);
  fireEvent.press(screen.getByText('公司1'));
  server.replyWith((request: SentRequest) =>
    request.path.endsWith('/companies/1') ? json({error: '坏了'}, 500) : reply(request),
  );
  fireEvent.press(await screen.findByText('解锁联系人邮箱'));
  await waitFor(() => expect(toasts).toEqual(['网络错误，请稍后重试']));
  expect(await screen.findByText('解锁联系人邮箱')).toBeTruthy();
  expect(anyPayment()).toEqual([]);
});

it('names no price for what is paid, and brings it as soon as it can', async () => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  companies = withPeople(anna(true));
  await open(<CustomerPage />);
  fireEvent.press(screen.getByText('公司1'));

  server.replyWith((request: SentRequest) =>
    anyPayment().length > 0 && request.path.endsWith('/companies/1')
      ? json({error: '坏了'}, 500)
      : reply(request),
  );
  fireEvent.press(await screen.findByText('解锁联系人邮箱'));
  await waitFor(() => expect(toasts).toEqual(['联系人邮箱已解锁']));
  expect(screen.queryByText('50')).toBeNull();
  expect(screen.queryByText(/待解锁/)).toBeNull();
  expect(screen.getByText('正在加载联系人邮箱...')).toBeTruthy();

  companies = withPeople(anna(false));
  server.replyWith(reply);
  for (const state of ['background', 'active'] as const)
    await act(async () => listen.mock.calls.forEach(([, tell]) => (tell as (now: string) => void)(state)));
  expect(await screen.findByText('anna@x.de')).toBeTruthy();
  expect(anyPayment()).toHaveLength(1);
});

it.each([
  ['still comes locked', withPeople(anna(true))],
  ['tells of no contacts', [mine(1)]],
  ['has none for a moment', withPeople()],
])('takes no second payment for contacts whose record %s', async (_what, behindPayment) => {
  const locked = withPeople(anna(true));
  const bring = async (now: ProspectCompany[]) => {
    companies = now;
    await act(async () => void (await store.getState().refreshCompanies()));
  };
  companies = locked;
  await open(<CustomerPage />);
  fireEvent.press(screen.getByText('公司1'));
  server.replyWith((request: SentRequest) => {
    if (anyPayment().length > 0) companies = behindPayment;
    return reply(request);
  });
  fireEvent.press(await screen.findByText('解锁联系人邮箱'));
  await waitFor(() => expect(toasts).toEqual(['联系人邮箱已解锁']));
  await waitFor(() => expect(sent('GET', '/companies/1')).toHaveLength(2));
  server.replyWith(reply);
  await bring(locked);
  expect(screen.getByText('正在加载联系人邮箱...')).toBeTruthy();
  expect(screen.queryByText('解锁联系人邮箱')).toBeNull();

  // The app starts anew, the next day.
  screen.unmount();
  await saveDrafts();
  await loadDrafts('nobody');
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 1000 * 60 * 30);
  await open(<CustomerPage />);
  fireEvent.press(screen.getByText('公司1'));
  expect(screen.getByText('联系人邮箱已解锁，但暂时没有加载出来，请稍后再来查看。')).toBeTruthy();
  expect(screen.queryByText('解锁联系人邮箱')).toBeNull();
  now.mockRestore();

  // Those that are found once the paid ones are open cost anew.
  await bring(withPeople(anna(false)));
  expect(screen.getByText('anna@x.de')).toBeTruthy();
  await bring(locked);
  expect(screen.getByText('解锁联系人邮箱')).toBeTruthy();
  expect(anyPayment()).toHaveLength(1);
});

it('sells a contact that is found later, though a paid one of the same name never opens', async () => {
  const unknown = (email: string) => ({name: 'Unknown', email, email_locked: true});
  companies = withPeople(unknown('a***@x.de'));
  await open(<CustomerPage />);
  fireEvent.press(screen.getByText('公司1'));
  const pay = async (payments: number) => {
    fireEvent.press(await screen.findByText('解锁联系人邮箱'));
    await waitFor(() => expect(toasts).toHaveLength(payments));
    expect(await screen.findByText('正在加载联系人邮箱...')).toBeTruthy();
  };
  await pay(1);
  companies = withPeople(unknown('a***@x.de'), unknown('b***@x.de'));
  await act(async () => void (await store.getState().refreshCompanies()));
  await pay(2);
  expect(anyPayment()).toHaveLength(2);
});

it.each([
  ['has arrived', true, '联系人邮箱已解锁', 1],
  ['has not arrived', false, '网络中断，操作未生效，请重试', 2],
])(
  'pays once for new addresses beside paid ones when the answer is lost and the order %s',
  async (...row) => {
    const [, hasArrived, text, payments] = row;
    const bo = {name: 'Bo', email: 'bo@x.de', email_locked: false};
    const withAnna = (isOpen: boolean) => [
      mine(1, {
        key_contact: [{name: 'Anna', email: isOpen ? 'anna@x.de' : 'a***', email_locked: !isOpen}, bo],
      }),
    ];
    companies = withAnna(false);
    await open(<CustomerPage />);
    fireEvent.press(screen.getByText('公司1'));
    expect(await screen.findByLabelText('复制Bo的邮箱')).toBeTruthy();

    let isDown = true;
    server.replyWith((request: SentRequest) => {
      if (!request.path.endsWith('unlock-contacts')) return reply(request);
      if (hasArrived || !isDown) companies = withAnna(true);
      return isDown ? Promise.reject(new TypeError('Failed to fetch')) : reply(request);
    });
    fireEvent.press(screen.getByText('解锁联系人邮箱'));
    await waitFor(() => expect(toasts).toEqual([text]), {timeout: 9000});

    isDown = false;
    if (!hasArrived) fireEvent.press(await screen.findByText('解锁联系人邮箱'));
    expect(await screen.findByText('anna@x.de')).toBeTruthy();
    expect(sent('POST', 'unlock-contacts')).toHaveLength(payments);
  },
  15_000,
);

it.each([
  ['and more points were bought since', 500],
  ['and nobody knew the points', undefined],
])(
  'asks before it pays again, after a restart too, when a payment was lost %s',
  async (_what, pointsBefore) => {
    points = pointsBefore;
    companies = withPeople(anna(true));
    server.replyWith((request: SentRequest) => {
      if (anyPayment().length > 1) companies = withPeople(anna(false));
      else if (request.path.endsWith('unlock-contacts')) {
        points = 450;
        return Promise.reject(new TypeError('Failed to fetch'));
      }
      return reply(request);
    });
    await open(<CustomerPage />);
    fireEvent.press(screen.getByText('公司1'));
    fireEvent.press(await screen.findByText('解锁联系人邮箱'));
    const unknown = '网络中断，暂不确定是否成功，请核对后再操作';
    await waitFor(() => expect(toasts).toEqual([unknown]), {timeout: 9000});

    screen.unmount();
    await loadDrafts('nobody');
    points = 1450;
    await open(<CustomerPage />);
    fireEvent.press(screen.getByText('公司1'));
    const ask = jest.spyOn(Alert, 'alert').mockReturnValue(undefined);
    fireEvent.press(await screen.findByText('解锁联系人邮箱'));
    await waitFor(() => expect(ask).toHaveBeenCalledTimes(1));
    expect(anyPayment()).toHaveLength(1);
    // Whoever finds that it did not arrive can still pay.
    await waitFor(() => expect(screen.getByText('解锁联系人邮箱')).toBeTruthy());
    act(() => void ask.mock.calls[0]?.[2]?.[1]?.onPress?.());
    expect(await screen.findByText('anna@x.de')).toBeTruthy();
    expect(anyPayment()).toHaveLength(2);
    ask.mockRestore();
  },
  15_000,
);

it('asks nothing before another payment when the last one was refused', async () => {
  companies = withPeople(anna(true));
  server.replyWith((request: SentRequest) => {
    if (anyPayment().length > 1) companies = withPeople(anna(false));
    else if (request.path.endsWith('unlock-contacts')) return json({error: '小鱼干不足'}, 402);
    return reply(request);
  });
  await open(<CustomerPage />);
  fireEvent.press(screen.getByText('公司1'));
  fireEvent.press(await screen.findByText('解锁联系人邮箱'));
  await waitFor(() => expect(toasts).toEqual(['小鱼干不足']));
  points = 1500;
  fireEvent.press(await screen.findByText('解锁联系人邮箱'));
  expect(await screen.findByText('anna@x.de')).toBeTruthy();
});

it('changes only the tags that the user has changed, and keeps them when it is refused', async () => {
  tags = [
    {id: 1, name: '重点'},
    {id: 2, name: '老客户'},
    {id: 3, name: '展会'},
  ];
  companies = [mine(1, {tags: [{id: 2, name: '老客户'}]})];
  await open(<CustomerPage />);
  fireEvent.press(screen.getByText('标记为'));
  fireEvent.press(await screen.findByRole('checkbox', {name: '重点'}));
  fireEvent.press(screen.getByRole('checkbox', {name: '老客户'}));

  // Meanwhile it gets another tag in a browser.
  companies = [mine(1, {tags: [tags[1]!, tags[2]!]})];
  server.replyWith((request: SentRequest) =>
    request.method === 'PUT' ? json({error: '没有权限'}, 403) : reply(request),
  );
  fireEvent.press(screen.getByText('确认'));
  await waitFor(() => expect(toasts).toEqual(['没有权限']));
  expect(screen.getByRole('checkbox', {name: '重点', checked: true})).toBeTruthy();

  server.replyWith((request: SentRequest) =>
    request.method === 'PUT' ? json({data: {tags: [tags[2], tags[0]]}}) : reply(request),
  );
  fireEvent.press(screen.getByText('确认'));
  await waitFor(() => expect(store.getState().companies[0]?.tags).toEqual([tags[2], tags[0]]));
  expect(sent('PUT', '/companies/1/tags').at(-1)?.body).toEqual({company_tag_ids: [3, 1]});
});

it('goes on without a tag that was deleted elsewhere since it was ticked', async () => {
  tags = [
    {id: 1, name: '重点'},
    {id: 2, name: '展会'},
  ];
  await open(<CustomerPage />);
  fireEvent.press(screen.getAllByText('标记为')[0]!);
  fireEvent.press(await screen.findByRole('checkbox', {name: '重点'}));
  fireEvent.press(screen.getByRole('checkbox', {name: '展会'}));
  tags = [{id: 1, name: '重点'}];
  server.replyWith((request: SentRequest) =>
    request.method === 'PUT' ? json({error: '标签不存在'}, 404) : reply(request),
  );
  fireEvent.press(screen.getByText('确认'));
  await waitFor(() => expect(store.getState().tags).toEqual(tags));
  fireEvent.press(screen.getByText('确认'));
  await waitFor(() => expect(sent('PUT', '/tags')).toHaveLength(2));
  expect(sent('PUT', '/tags').map(({body}) => body)).toEqual([
    {company_tag_ids: [1, 2]},
    {company_tag_ids: [1]},
  ]);
});

it("takes no colleague's tag for a new one that was refused", async () => {
  user = {user_id: 'u1', org_id: 7, org_status: 'active', org_role: 'admin'};
  tags = [
    {id: 1, name: '重点', user_id: 'u1'},
    {id: 2, name: '重点', user_id: 'u2'},
  ];
  await open(<CustomerPage />);
  fireEvent.press((await screen.findAllByText('标记为'))[0]!);
  fireEvent.press(await screen.findByText('创建新标签'));
  fireEvent.changeText(screen.getByLabelText('标签名称'), '重点');
  server.replyWith((request: SentRequest) =>
    request.method === 'POST' ? json({error: '标签名称已存在'}, 409) : reply(request),
  );
  fireEvent.press(screen.getByText('创建'));
  await waitFor(() => expect(toasts).toEqual(['标签名称已存在']));
});

it('leaves a dialog open that was opened for another company in the meantime', async () => {
  tags = [{id: 1, name: '重点'}];
  await open(<CustomerPage />);
  const [first, second] = screen.getAllByText('标记为');
  fireEvent.press(first!);
  fireEvent.press(await screen.findByRole('checkbox', {name: '重点'}));
  const answer = Promise.withResolvers<Response>();
  server.replyWith((request: SentRequest) => (request.method === 'PUT' ? answer.promise : reply(request)));
  fireEvent.press(screen.getByText('确认'));
  fireEvent.press(screen.getByRole('button', {name: '关闭'}));
  fireEvent.press(second!);
  answer.resolve(json({data: {tags}}));
  await waitFor(() => expect(store.getState().companies[0]?.tags).toEqual(tags));
  expect(screen.getByRole('checkbox', {name: '重点'})).toBeTruthy();
});

it.each([
  ['在新对话追问', 'onAskFollowUp', ''],
  ['深度背调', 'onOpenDeepResearch', '请帮我对以上公司进行一次全面的背景调查'],
  ['定制开发信', 'onCustomizeEmail', '请帮我针对以上公司定制对应的开发信'],
  ['找同类客户', 'onFindSimilar', '请帮我寻找与以上公司类似的潜在客户'],
])("a company's %s goes to the composer, and to %s only without one", async (text, name, presetMessage) => {
  const [own, composer] = [jest.fn(), jest.fn()];
  const bare = {company: {id: 1}, [name]: own};
  await open(
    <>
      <CompanyBasicDetail {...bare} onOpenChatComposer={composer} />
      <CompanyBasicDetail {...bare} />
    </>,
  );
  (await screen.findAllByText(text)).forEach(button => fireEvent.press(button));
  expect(composer.mock.calls).toMatchObject([
    [{quotes: [{display_name: '公司1'}], presetMessage, forceNewChat: true}],
  ]);
  expect(own).toHaveBeenCalledTimes(1);
});

it('has been read once it is open, and shows the reports of all its chats, the open one first', async () => {
  const link = (id: number) => ({
    chat: {id, name: `对话${id}`},
    files: [{id, key: `u/${id}.md`, meta: {file_name: `报告${id}`}}],
  });
  companies = [mine(1, {is_read: false, chats: [link(11), link(12)]})];
  await open(<CompanyBasicDetail company={companies[0]!} selectedChatId="12" />);
  expect(screen.getAllByText(/^报告/).map(({props}) => props.children)).toEqual(['报告12', '报告11']);
  expect(sent('POST', '/companies/1/read')).toHaveLength(1);
});

it('completes the addresses of a company, and shows those that nothing can open', async () => {
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue();
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  companies = [
    mine(1, {linkedin: 'linkedin.com/company/n', instagram: '@nord', whatsapp: '+49 (151) 234-5678'}),
  ];
  await open(<CompanyBasicDetail company={companies[0]!} />);
  for (const network of ['linkedin', 'instagram', 'whatsapp'])
    await act(async () => fireEvent.press(screen.getByText(network)));
  expect(openURL.mock.calls).toEqual([['https://linkedin.com/company/n'], ['https://wa.me/491512345678']]);
  expect(alert.mock.calls.map(([title, text]) => [title, text])).toEqual([['无法打开此链接', '@nord']]);
});

describe('pages of several tabs', () => {
  let showChatTab: (isShown: boolean) => void;

  /** One page in the customer book's tab and, for a while, another one in the chats' tab. */
  function TwoTabs({bookPage, chatPage}: {bookPage: ReactElement; chatPage: ReactElement}) {
    const [isShown, setIsShown] = useState(false);
    useEffect(() => {
      showChatTab = setIsShown;
    }, []);
    return (
      <>
        {bookPage}
        {isShown && chatPage}
      </>
    );
  }

  it.each([
    ['its arrow', () => store.getState().setSelectedCompanyId(null)],
    ['a swipe', () => undefined],
  ])('keep the company that each was opened for when another is left by %s', async (_way, leave) => {
    const [book, chat] = [phoneScreen(), phoneScreen()];
    await open(
      <TwoTabs
        bookPage={<CompanyBasicDetailPage mobileNavigation={book.navigation} />}
        chatPage={<CompanyBasicDetailPageInChat mobileNavigation={chat.navigation} />}
      />,
    );
    const {setSelectedCompanyId, openCompanyDetailFromChat} = store.getState();
    act(() => setSelectedCompanyId(1));
    expect(title('公司1')).toHaveLength(1);

    book.tell('blur');
    act(() => {
      openCompanyDetailFromChat(2, 12);
      showChatTab(true);
    });
    expect([title('公司1'), title('公司2')]).toMatchObject([{length: 1}, {length: 1}]);
    act(() => {
      leave();
      showChatTab(false);
    });
    book.tell('focus');
    expect(title('公司1')).toHaveLength(1);
    expect(store.getState().selectedCompanyId).toBe(1);
  });

  it('keep the whole book while one of them shows a prospect list', async () => {
    companies = [mine(1, {chat_card_ids: [31]}), mine(2)];
    await open(<TwoTabs bookPage={<CustomerPage />} chatPage={<ChatCardPage />} />);
    server.requests = [];
    act(() => {
      store.getState().setSelectedChatCard({chatCardId: 31, chatId: 12, name: ' '});
      showChatTab(true);
    });
    await waitFor(() => expect(store.getState().chatCardPhases).toEqual({31: 'read'}));
    expect(names()).toEqual(['公司1', '公司2', '公司1']);
    expect(sent('GET', '/prospect/companies')).toHaveLength(1);
  });
});
