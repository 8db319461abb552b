import {muteConsole} from '@/testing/muteConsole';
import type {CreditState} from './creditStore';
import {createPayments, holdingsOf, isPayingForMembership, type OpenPayment} from './payments';

const MINUTE_MS = 60_000;

let status: string;
const ask = jest.fn(async (_orderNo: string) => ({success: true, data: {status}}));
const onPaid = jest.fn(async (_payment: OpenPayment) => undefined);
const whileAttended = jest.fn();
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  jest.useFakeTimers();
  muteConsole();
  jest.clearAllMocks();
  status = 'pending';
});

/** The app runs, and a till shows the code of each order. */
function startWith(...orderNos: string[]) {
  const payments = createPayments({
    ask,
    onPaid,
    whileAttended,
    holdings: () => ({points: 0, membership: '', hasContract: false}),
    onChange: () => {},
  });
  orderNos.forEach(orderNo => payments.follow({orderNo, kind: 'points'}));
  const decide = jest.fn();
  return {payments, decide, leave: payments.attend(decide)};
}

afterEach(() => jest.useRealTimers());

it('follows a closed dialog in growing pauses for ten minutes, then only when the user comes back', async () => {
  const {payments, leave} = startWith('N1');
  await pass(9000);
  expect(ask).toHaveBeenCalledTimes(3);
  expect(whileAttended).toHaveBeenCalledTimes(3);
  leave();
  await pass(11 * MINUTE_MS);
  const count = ask.mock.calls.length;
  expect(count).toBeLessThan(30);
  await pass(20 * MINUTE_MS);
  expect(ask).toHaveBeenCalledTimes(count);

  status = 'success';
  void payments.resume(() => true);
  void payments.resume(() => true);
  await pass(0);
  expect(onPaid).toHaveBeenCalledTimes(1);
  void payments.resume(() => true);
  await pass(MINUTE_MS);
  expect(ask).toHaveBeenCalledTimes(count + 1);
  expect(whileAttended).toHaveBeenCalledTimes(3);
});

it('goes on with an open order after a restart, and forgets it once its code is void', async () => {
  startWith('N2');
  await pass(0);
  status = 'success';
  await startWith().payments.resume(() => true);
  await pass(0);
  expect(onPaid.mock.calls.flat()).toMatchObject([{orderNo: 'N2'}]);

  status = 'pending';
  startWith('N3');
  await pass(0);
  ask.mockClear();
  jest.setSystemTime(Date.now() + 3 * 60 * MINUTE_MS);
  for (const _start of [1, 2]) {
    await startWith().payments.resume(() => true);
    await pass(0);
  }
  expect(ask).toHaveBeenCalledTimes(1);
});

/** The app runs with an account that changes, and has shown these codes. */
function startWithAccount(kind: OpenPayment['kind'], ...orderNos: string[]) {
  let state = {credit: 0, account: null, openPayments: []} as unknown as CreditState;
  const payments = createPayments({
    ask,
    onPaid,
    whileAttended,
    holdings: () => holdingsOf(state),
    onChange: openPayments => (state = {...state, openPayments}),
  });
  orderNos.forEach(orderNo => payments.follow({orderNo, kind}));
  const isPaying = (team?: string) => isPayingForMembership(state, team);
  return {payments, isPaying, now: (change: object) => void (state = {...state, ...change})};
}

it('takes a signature for that of an open order until its code is void, however late the payment', async () => {
  const {payments, isPaying, now} = startWithAccount('vip', 'N6');
  now({wechatSubscription: {status: 'SIGNED'}});
  await pass(60 * MINUTE_MS);
  expect([isPaying(), isPaying('7')]).toEqual([true, false]);
  await pass(61 * MINUTE_MS);
  void payments.resume(() => true);
  await pass(0);
  expect(isPaying()).toBe(false);
});

it.each([
  ['here', 'success'],
  ['on another device', 'pending'],
])('takes the late signature of a membership bought %s for that of no older order', async (_place, paid) => {
  const {payments, isPaying, now} = startWithAccount('vip', 'N10', 'N11');
  payments.attend(jest.fn());
  now({account: {member_type: 5, member_expired: false, member_expire_at: '2026-03-08'}});
  ask.mockResolvedValueOnce({success: true, data: {status: 'pending'}});
  ask.mockResolvedValueOnce({success: true, data: {status: paid}});
  await pass(2 * MINUTE_MS);
  now({wechatSubscription: {status: 'SIGNED'}});
  expect(isPaying()).toBe(false);
});

it('waits for no payment of a membership that was bought on another device', async () => {
  const {payments, isPaying, now} = startWithAccount('vip', 'N7');
  const decide = jest.fn();
  payments.attend(decide);
  now({account: {member_type: 5, member_expired: false, member_expire_at: '2026-03-08'}});
  await pass(MINUTE_MS / 2);
  expect([isPaying(), decide.mock.calls]).toEqual([true, []]);
  await pass(MINUTE_MS);
  expect(isPaying()).toBe(false);
  expect(decide.mock.calls).toMatchObject([[{orderNo: 'N7'}, false, '您的会员已有变动，请确认后重新选择']]);
});

it('does not take the points of one order for those of the next', async () => {
  const {payments, now} = startWithAccount('points', 'N8', 'N9');
  payments.attend(jest.fn());
  ask.mockResolvedValueOnce({success: true, data: {status: 'success'}});
  now({credit: 100});
  await pass(3000);
  status = 'success';
  await pass(3000);
  expect(onPaid.mock.calls.flat()).toMatchObject([
    {orderNo: 'N8', before: {points: 0}},
    {orderNo: 'N9', before: {points: 100}},
  ]);
});

it('tells a dialog that its code is void', async () => {
  const {decide} = startWith('N4');
  await pass(119 * MINUTE_MS);
  expect(decide).not.toHaveBeenCalled();
  await pass(2 * MINUTE_MS);
  expect(decide.mock.calls).toMatchObject([[{orderNo: 'N4'}, false, '二维码已过期，请重新下单']]);
});

it('knows a payment that was made in time, though the device slept until its code was void', async () => {
  const {decide} = startWith('N5');
  jest.setSystemTime(Date.now() + 9 * 60 * MINUTE_MS);
  ask.mockResolvedValueOnce({success: false, noAnswer: true} as never);
  await pass(3000);
  expect(decide).not.toHaveBeenCalled();
  status = 'success';
  await pass(3000);
  expect(decide.mock.calls).toMatchObject([[{orderNo: 'N5'}, true, undefined]]);
  expect(onPaid).toHaveBeenCalledTimes(1);
});
