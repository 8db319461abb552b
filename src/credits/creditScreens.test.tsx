import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {createStore} from 'zustand/vanilla';
import type {MembershipAccount, MemberPackage, PointsFlow, WechatSubscription} from '@/api/credits';
import {CreditContext} from '@/state/credits/CreditProvider';
import {createCreditStore, type CreditState} from '@/state/credits/creditStore';
import {calculateDiscountZhe, firstMonthOffer} from '@/state/credits/discount';
import {WorkspaceContext, type NavigationContext} from '@/state/workspace/NavigationContext';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {CreditDetailModal} from './CreditDetailModal';
import {CreditSubscriptionModal} from './CreditSubscriptionModal';
import {MembershipPromoBubble} from './MembershipPromoBubble';

const NOW = Date.parse('2026-01-05T08:00:00Z');

const workspaceOf = (userInfo: object | null) => createStore(() => ({userInfo}) as NavigationContext);

async function show(element: React.ReactNode, state: Partial<CreditState>, userInfo: object | null = null) {
  const {store} = createCreditStore();
  store.setState(state);
  render(
    <ColorThemeProvider>
      <WorkspaceContext.Provider value={workspaceOf(userInfo)}>
        <CreditContext.Provider value={store}>{element}</CreditContext.Provider>
      </WorkspaceContext.Provider>
    </ColorThemeProvider>,
  );
  // The stored flag arrives a moment after the first drawing.
  await act(async () => undefined);
}

const entry = (fields: object) => ({points_details: [], ...fields}) as unknown as PointsFlow;
const account = (package_discount_expire_at?: string) => ({package_discount_expire_at}) as MembershipAccount;
const bubble = (onDismiss: () => void) => (
  <MembershipPromoBubble onPressCta={jest.fn()} onDismiss={onDismiss} />
);

beforeEach(() => {
  jest.useFakeTimers({now: NOW});
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
});

afterEach(() => jest.useRealTimers());

describe('the points sheet', () => {
  it('shows what is left of the limit, gains with their end and charges with their items', async () => {
    await show(<CreditDetailModal isOpen onClose={jest.fn()} />, {
      accountPhase: 'read',
      quotaEnabled: true,
      remainingQuota: -200,
      credit: 12_345,
      creditDetail: [
        entry({flow_no: 'F1', title: '充值', total_points: '1500', expire_at: '2027-03-08T01:05:00'}),
        entry({
          flow_no: 'F9',
          title: '背调',
          total_points: -120,
          points_details: [{title: '报告', points: -60}],
        }),
        entry({}),
      ],
    });
    expect(screen.getByText('+1,500')).toBeTruthy();
    expect(screen.getByText(/^2027\/03\/08 \d\d:05过期$/)).toBeTruthy();
    expect(screen.getByText('-120')).toBeTruthy();
    // The limit was set below what was used; and an entry without a sum.
    expect(screen.getAllByText('0')).toHaveLength(2);
    fireEvent.press(screen.getByLabelText('积分扣除明细'));
    expect(screen.getByText('流水号：F9')).toBeTruthy();
    expect(screen.getByText('-60')).toBeTruthy();
  });

  it.each([
    ['somebody alone', null, {}, '剩余小鱼干'],
    ['a member', {org_id: 7, org_status: 'active'}, {}, '团队剩余小鱼干'],
    ['a member with a limit', {org_id: 7, org_status: 'active'}, {quotaEnabled: true}, '剩余小鱼干'],
  ])('tells %s whose points are left', async (_who, user, quota, label) => {
    const purse = {accountPhase: 'read', credit: 9000, remainingQuota: 100, ...quota} as const;
    await show(<CreditDetailModal isOpen onClose={jest.fn()} />, purse, user);
    expect(screen.getByText(label)).toBeTruthy();
  });
});

it.each([
  ['SIGNED', 1],
  ['PENDING_SIGN', 0],
  ['TERMINATED', 0],
] as const)('names the next payment of a contract only while it runs: %s', async (status, count) => {
  const subscription = {
    status,
    member_package_id: 1,
    next_deduct_at: '2026-02-01T04:00:00',
  } as WechatSubscription;
  await show(<CreditSubscriptionModal isOpen onClose={jest.fn()} subscription={subscription} />, {
    wechatSubscription: subscription,
    purchasableVipInfo: {basic_monthly: {id: 1, member_key: 'basic_monthly', member_price: 84}},
  });
  expect(screen.getByText('订阅时间')).toBeTruthy();
  for (const text of ['84元', '2026/02/01']) expect(screen.queryAllByText(text)).toHaveLength(count);
});

it.each(['SIGNED', 'TERMINATED'] as const)('leads to a contract only while it runs: %s', async status => {
  const contract = {id: 1, status, next_deduct_at: '2026-02-01T00:00:00'} as WechatSubscription;
  await show(<CreditDetailModal isOpen onClose={jest.fn()} />, {wechatSubscription: contract});
  const link = screen.queryByText('订阅管理');
  expect(link !== null).toBe(status === 'SIGNED');
  if (link) fireEvent.press(link);
  expect(screen.queryByText('取消订阅') !== null).toBe(status === 'SIGNED');
});

describe('the first-month offer', () => {
  it('counts down and is gone with its end, which the host hears', async () => {
    const onDismiss = jest.fn();
    await show(bubble(onDismiss), {account: account('2026-01-06T10:03:04.500000')});
    expect(screen.getByLabelText('优惠即将失效 26:03:04')).toBeTruthy();
    act(() => jest.advanceTimersByTime(1000));
    expect(screen.getByLabelText('优惠即将失效 26:03:03')).toBeTruthy();
    expect(onDismiss).not.toHaveBeenCalled();
    act(() => jest.advanceTimersByTime(27 * 3_600_000));
    expect(screen.queryByText('立即开通')).toBeNull();
    expect(onDismiss).toHaveBeenCalled();
  });

  it('stays closed, and tells a host that has forgotten so', async () => {
    const onDismiss = jest.fn();
    await show(bubble(onDismiss), {account: account('2026-01-06T10:00:00')});
    fireEvent.press(screen.getByLabelText('关闭'));
    expect(screen.queryByText('立即开通')).toBeNull();
    onDismiss.mockClear();
    act(() => jest.advanceTimersByTime(1000));
    expect(onDismiss).toHaveBeenCalled();
  });

  it.each([
    ['nobody yet', 0, '38元'],
    ['a basic member', 4, '116元'],
    ['a premium member', 6, undefined],
  ])('names the first month that is open to %s', async (_who, member_type, price) => {
    const first = (first_month_price: number) => ({first_month_price, member_price: 700}) as MemberPackage;
    await show(bubble(jest.fn()), {
      account: {...account('2026-01-06T10:00:00'), member_type},
      purchasableVipInfo: {basic_monthly_discount: first(38), standard_monthly_discount: first(116)},
    });
    expect(screen.queryByText(/^\d+元$/)?.props.children.join('')).toBe(price);
  });

  it('does not show without an end', async () => {
    const onDismiss = jest.fn();
    await show(bubble(onDismiss), {account: account()});
    expect(screen.queryByText('立即开通')).toBeNull();
    expect(onDismiss).toHaveBeenCalled();
  });

  it.each<[Partial<MemberPackage> | undefined, object | undefined]>([
    [undefined, undefined],
    [{member_price: 19.9}, undefined],
    [
      {member_price: 19.9, first_month_price: 9.9, member_original_price: 55},
      {price: 9.9, zhe: 1.8},
    ],
    [
      {member_price: 9.9, first_month_price: 9.9, member_original_price: 55},
      {price: 9.9, zhe: 0},
    ],
    [
      {member_price: 19.9, first_month_price: 9.9},
      {price: 9.9, zhe: 0},
    ],
  ])('of %o is %o, and never guessed', (item, offer) => {
    expect(firstMonthOffer(item as MemberPackage | undefined)).toEqual(offer);
  });

  it.each([
    [100, 28, 2.9],
    [199, 39, 2],
    [54.9, 9.9, 1.9],
    [0, 9.9, 0],
  ])('rounds the ratio of %s and %s up to %s', (original, price, zhe) => {
    expect(calculateDiscountZhe(original, price)).toBe(zhe);
  });
});
