import AsyncStorage from '@react-native-async-storage/async-storage';
import {act, fireEvent, screen, within} from '@testing-library/react-native';
import {useState} from 'react';
import {Text} from 'react-native';
import type {MembershipAccount, MemberPackage} from '@/api/credits';
import {pause} from '@/core/pause';
import {setGlobalToastAdapter} from '@/core/toast';
import {CreditContext} from '@/state/credits/CreditProvider';
import {createCreditStore, type CreditStore} from '@/state/credits/creditStore';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {sessionOf, settle} from '@/testing/testWorkspace';
import {CreditModal} from './CreditModal';
import {Till} from './payment/Till';

const PLANS = ['会员基础版', '会员标准版', '会员高级版'] as const;
const KEYS = ['basic', 'standard', 'premium'] as const;
const TYPES = [4, 5, 6];

/** Each plan's regular price and first month, by way of paying. */
const PRICES = {
  monthly: [
    [84, 84],
    [254, 254],
    [594, 594],
  ],
  monthly_discount: [
    [84, 38],
    [254, 116],
    [594, 272],
  ],
  yearly: [
    [974, 974],
    [2942, 2942],
    [6878, 6878],
  ],
} as const;

const PACKAGES = Object.entries(PRICES).flatMap(([period, prices]) =>
  prices.map(([member_price, first_month_price], place) => ({
    member_key: `${KEYS[place]}_${period}`,
    member_type: TYPES[place],
    member_price,
    first_month_price,
    member_original_price: 9999,
  })),
) as MemberPackage[];

const DAY_MS = 86_400_000;
const inDays = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString().slice(0, 19);

let server: TestServer;
const toasts: string[] = [];
let credits: CreditStore;
let account: MembershipAccount;

function reply({path, body}: SentRequest) {
  if (path.endsWith('/points')) return json({data: {account, available_points: 5}});
  if (path.includes('purchasable')) return json({data: {packages: PACKAGES}});
  if (/contract-order|subscribe/.test(path)) {
    const {member_key} = body as {member_key: string};
    return json({data: {payBody: `pay://${member_key}`, bizOrderNo: member_key}});
  }
  return json({code: 200, data: []});
}

function Centre() {
  const [isOpen, setIsOpen] = useState(true);
  if (!isOpen) return null;
  return (
    <>
      <CreditModal />
      <Text onPress={() => setIsOpen(false)}>离开</Text>
    </>
  );
}

async function open() {
  credits = createCreditStore();
  credits.follow(sessionOf('u1'));
  await renderSignedIn(
    <CreditContext.Provider value={credits.store}>
      <Centre />
      <Till />
    </CreditContext.Provider>,
  );
}

/** The plan's card, its button, the till's title, and what is ordered: all of one price and package. */
async function buy(plan: string) {
  const chip = screen.getByRole('radio', {name: new RegExp(plan)});
  fireEvent.press(chip);
  const price = screen.queryByText(/^¥ \d+\.\d\d$/);
  if (!price) return [];
  const button = String(price.props.children);
  const card = within(chip).getByText(/^[\d.]+$/).props.children as string;
  server.requests = [];
  fireEvent.press(price);
  await act(settle);
  const title = screen.getByText(/^扫码支付 [\d,]+ 元$/);
  const sum = within(title).getByText(/^[\d,]+$/).props.children as string;
  const consent = screen.queryByText('同意并支付');
  if (consent) fireEvent.press(consent);
  await act(settle);
  const order = server.requests.find(({method}) => method === 'POST')?.body as MemberPackage;
  fireEvent.press(screen.getAllByLabelText('关闭').at(-1)!);
  await act(settle);
  return [card, button, sum, order.member_key];
}

beforeEach(async () => {
  await AsyncStorage.clear();
  muteConsole();
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  server = new TestServer();
  server.replyWith(reply);
});
afterEach(() => credits.follow(null));

const FIRST = 1;
const REGULAR = 0;
const NONE = null;

describe.each<[string, Partial<MembershipAccount>, (0 | 1 | null)[]]>([
  ['without a membership', {member_type: 0}, [FIRST, FIRST, FIRST]],
  ['whose trial is over', {member_type: 0, member_expired: true}, [FIRST, FIRST, FIRST]],
  ['with a basic membership', {member_type: 4}, [REGULAR, FIRST, FIRST]],
  ['with a standard membership', {member_type: 5}, [NONE, REGULAR, FIRST]],
  ['with a premium membership', {member_type: 6}, [NONE, NONE, REGULAR]],
  ['whose basic membership has expired', {member_type: 4, member_expired: true}, [FIRST, FIRST, FIRST]],
  ['without any limit', {member_type: 3}, [NONE, NONE, NONE]],
])('a user %s', (_who, membership, expected) => {
  it.each([
    ['monthly_discount', '连续包月', 1],
    ['monthly', '连续包月', -1],
    ['yearly', '按年购买', 1],
  ] as const)('pays what the button says: %s', async (period, tab, offerDays) => {
    account = {
      member_expired: false,
      member_expire_at: inDays(9),
      package_discount_expire_at: inDays(offerDays),
      ...membership,
    } as MembershipAccount;
    await open();
    fireEvent.press(screen.getByRole('tab', {name: new RegExp(tab)}));
    for (const [place, plan] of PLANS.entries()) {
      const kind = expected[place]!;
      const due = kind === null ? 0 : PRICES[period][place]![kind];
      const all = [`${due}.0`, `¥ ${due}.00`, due.toLocaleString('en'), `${KEYS[place]}_${period}`];
      expect([plan, ...(await buy(plan))]).toEqual([plan, ...(due ? all : [])]);
    }
  });
});

it('names what a renewal costs, and lets nobody into a contract on an earlier consent', async () => {
  account = {member_type: 0, package_discount_expire_at: inDays(1)} as MembershipAccount;
  await open();
  for (const [place, plan] of PLANS.entries()) {
    const [regular] = PRICES.monthly_discount[place]!;
    fireEvent.press(screen.getByRole('radio', {name: new RegExp(plan)}));
    server.requests = [];
    fireEvent.press(screen.getByText(/^¥ \d+\.\d\d$/));
    await act(settle);
    expect(screen.getByText(new RegExp(`^次月起每月自动续费 ${regular} 元`))).toBeTruthy();
    expect(server.requests.filter(({method}) => method === 'POST')).toEqual([]);
    fireEvent.press(screen.getByText('同意并支付'));
    await act(settle);
    expect(screen.getByLabelText('支付二维码')).toBeTruthy();
    fireEvent.press(screen.getAllByLabelText('关闭').at(-1)!);
    await act(settle);
  }
});

describe('while the centre stays open', () => {
  const TEAM = {org_id: 7, org_role: 'member', org_status: 'active'};
  const SIGNED = {status: 'SIGNED'};
  const premium = {member_type: 6, member_expire_at: inDays(30)};
  const ordersMade = () => server.requests.filter(({method}) => method === 'POST');
  /** What another device changes, in what the server says from then on. */
  let elsewhere: {user?: object; account?: object; wechat_subscription?: object};
  let paymentStatus: string;
  let packages: object[];
  const press = async (text: RegExp | string) => {
    fireEvent.press(screen.getByText(text));
    await act(settle);
  };

  function answer(request: SentRequest) {
    const {path} = request;
    if (path.startsWith('/user-info')) return json({user_id: 'u1', ...elsewhere.user});
    if (path.endsWith('/package/pay')) return json({data: {payBody: 'pay://1', bizOrderNo: 'points'}});
    if (path.includes('/recharge/status')) return json({data: {status: paymentStatus}});
    if (path.includes('purchasable')) return json({data: {packages}});
    if (path.includes('FIXED_PACKAGE') || path.endsWith('/recharge/packages'))
      return json({data: [{package_code: 'P', package_price: 9.9, package_points: 100}]});
    if (!path.endsWith('/points')) return reply(request);
    return json({data: {account, available_points: 5, ...elsewhere}});
  }

  beforeEach(async () => {
    elsewhere = {};
    paymentStatus = 'pending';
    packages = PACKAGES;
    account = {member_type: 0} as MembershipAccount;
    server.replyWith(answer);
    await open();
  });
  it('nobody orders while his account cannot be read, and he may try again', async () => {
    fireEvent.press(screen.getByRole('tab', {name: /按年购买/}));
    await press(/^¥ [\d,.]+$/);
    server.replyWith(() => Promise.reject(new TypeError('Failed to fetch')));
    server.requests = [];
    await press('同意并支付');
    expect(screen.getByText(/^暂时无法确认您的账户状态/)).toBeTruthy();
    expect(ordersMade()).toEqual([]);
    server.replyWith(answer);
    await press('重试');
    expect(screen.getByLabelText('支付二维码')).toBeTruthy();
  });

  it('a contract that was ended elsewhere keeps nobody from buying', async () => {
    elsewhere = {wechat_subscription: SIGNED};
    await act(() => credits.store.getState().refreshCredit());
    elsewhere = {};
    fireEvent.press(screen.getByRole('tab', {name: /按年购买/}));
    await press(/^¥ [\d,.]+$/);
    await press('同意并支付');
    expect(screen.getByLabelText('支付二维码')).toBeTruthy();
  });

  const PLAN = ['按年购买', /^¥ [\d,.]+$/] as const;
  const POINTS = ['加量包', '去支付'] as const;
  it.each([
    ['a plan once he has joined a team', PLAN, {user: TEAM}, /^会员和小鱼干由团队统一管理/],
    ['points once he has joined a team', POINTS, {user: TEAM}, /^会员和小鱼干由团队统一管理/],
    ['a plan that he has just bought elsewhere', PLAN, {account: premium}, /^您的会员已有变动/],
    ['a plan beside a contract that has begun', PLAN, {wechat_subscription: SIGNED}, /现在购买会重复付费/],
    ['points without a limit', POINTS, {account: {...premium, member_type: 3}}, /^您的小鱼干不限量/],
  ] as const)('nobody orders %s', async (_what, [tab, button], change, told) => {
    fireEvent.press(screen.getByRole('tab', {name: new RegExp(tab)}));
    await press(button);
    expect(screen.getByText('同意并支付')).toBeTruthy();
    elsewhere = change;
    server.requests = [];
    await press('同意并支付');
    expect(ordersMade()).toEqual([]);
    expect(screen.queryByText(/^扫码支付/)).toBeNull();
    expect(toasts.some(text => told.test(text)) || screen.queryByText(told)).toBeTruthy();
  });

  const BUY = /^¥ [\d,.]+$/;
  const PAYING = /^您的付款正在确认中/;
  /** The account and the order are asked, as they are every few seconds. */
  const look = async () => {
    await act(() => credits.store.getState().refreshCredit());
    await act(() => credits.store.getState().checkPayments());
    await act(settle);
  };
  const signs = () => void (elsewhere.wechat_subscription = SIGNED);
  const pays = () => void (paymentStatus = 'success');
  const joins = () => void (elsewhere.account = premium);
  const fails = () => void (paymentStatus = 'failed');

  it.each([
    ['signs first', [signs, joins], pays, ['支付成功，会员已开通']],
    ['pays first', [pays, signs], joins, ['支付成功，会员稍后开通']],
    ['signs, but is refused the payment', [signs], fails, ['支付失败，请稍后重试']],
  ])('whoever %s is asked to wait, and makes no second order', async (_who, steps, last, told) => {
    await press(BUY);
    await press('同意并支付');
    server.requests = [];
    for (const step of steps) {
      step();
      await look();
      if (!screen.queryByText(PAYING)) await press(BUY);
      expect(screen.getByText(PAYING)).toBeTruthy();
      // He closes the till, and presses once more.
      fireEvent.press(screen.getAllByLabelText('关闭').at(-1)!);
      await press(BUY);
      expect(screen.getByText(PAYING)).toBeTruthy();
    }
    last();
    await look();
    while (screen.queryByText(PAYING)) await act(() => pause(100));
    expect(screen.queryByText(/^扫码支付/)).toBeNull();
    expect(toasts).toEqual(told);
    expect(screen.queryByText(/现在购买会重复付费/)).toBeNull();
    expect(ordersMade()).toEqual([]);
  });

  it('a slow old order delays no new code, and takes none away that is for something else', async () => {
    const [tab, button] = POINTS;
    fireEvent.press(screen.getByRole('tab', {name: new RegExp(tab)}));
    await press(button);
    await press('同意并支付');
    fireEvent.press(screen.getAllByLabelText('关闭').at(-1)!);
    const late = Promise.withResolvers<Response>();
    const asked = () => server.requests.filter(({path}) => path.endsWith('order_no=points'));
    server.replyWith((request: SentRequest) =>
      request.path.endsWith('order_no=points') ? late.promise : answer(request),
    );
    fireEvent.press(screen.getByRole('tab', {name: /按年购买/}));
    await press(BUY);
    expect(screen.getByLabelText('支付二维码')).toBeTruthy();
    await look();
    expect(asked()).toHaveLength(1);
    late.resolve(json({data: {status: 'success'}}));
    await act(settle);
    expect(toasts).toEqual(['支付成功，小鱼干稍后到账']);
    expect(screen.getByLabelText('支付二维码')).toBeTruthy();
  });

  it('nobody pays another sum than he has seen and agreed to', async () => {
    fireEvent.press(screen.getByRole('tab', {name: /按年购买/}));
    await press(BUY);
    packages = PACKAGES.map(item => ({...item, member_price: 7000}));
    server.requests = [];
    await press('同意并支付');
    expect(ordersMade()).toEqual([]);
    expect(screen.getByText(/^扫码支付 7,000 元$/)).toBeTruthy();
    await press('同意并支付');
    expect(screen.getByLabelText('支付二维码')).toBeTruthy();
    expect(screen.getByText('¥ 7000.00')).toBeTruthy();
  });

  it('a plan whose discount has ended elsewhere is sold by its regular package', async () => {
    packages = PACKAGES.filter(({member_key}) => member_key.endsWith('_discount'));
    await act(() => credits.store.getState().refreshAllVipInfo());
    await press('¥ 272.00');
    packages = PACKAGES.filter(({member_key}) => !member_key.endsWith('_discount'));
    await press('同意并支付');
    await press('同意并支付');
    expect(ordersMade().map(({body}) => body)).toEqual([{member_key: 'premium_monthly'}]);
    expect(screen.getByText(/^扫码支付 594 元$/)).toBeTruthy();
  });

  it('nobody orders points for another account than the one that he saw', async () => {
    fireEvent.press(screen.getByRole('tab', {name: /加量包/}));
    server.requests = [];
    elsewhere = {user: {...TEAM, org_role: 'admin'}};
    await press('去支付');
    elsewhere = {};
    await press('去支付');
    expect(toasts).toEqual(['您已加入团队，请确认后重新选择', '您已不在原团队中，请确认后重新选择']);
    expect(ordersMade()).toEqual([]);
  });
});
