import {muteConsole} from '@/testing/muteConsole';
import {createPayments, type OpenPayment} from './payments';

const MINUTE_MS = 60_000;

let status: string;
const ask = jest.fn(async (_orderNo: string) => ({success: true, data: {status}}));
const onPaid = jest.fn(async (_payment: OpenPayment) => undefined);
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const order = (orderNo: string): OpenPayment => ({orderNo, kind: 'points', placedAt: Date.now()});

beforeEach(() => {
  jest.useFakeTimers();
  muteConsole();
  jest.clearAllMocks();
  status = 'pending';
});
afterEach(() => jest.useRealTimers());

it('follows a closed dialog in growing pauses for ten minutes, then only when the user comes back', async () => {
  const payments = createPayments({ask, onPaid});
  const leave = payments.attend(order('N1'), jest.fn());
  await pass(9000);
  expect(ask).toHaveBeenCalledTimes(3);
  leave();
  await pass(11 * MINUTE_MS);
  const count = ask.mock.calls.length;
  expect(count).toBeLessThan(30);
  await pass(20 * MINUTE_MS);
  expect(ask).toHaveBeenCalledTimes(count);

  status = 'success';
  payments.checkAll();
  payments.checkAll();
  await pass(0);
  expect(onPaid).toHaveBeenCalledTimes(1);
  payments.checkAll();
  await pass(MINUTE_MS);
  expect(ask).toHaveBeenCalledTimes(count + 2);
});

it('goes on with an open order after a restart, and forgets it once its code is void', async () => {
  createPayments({ask, onPaid}).attend(order('N2'), jest.fn());
  await pass(0);
  const next = createPayments({ask, onPaid});
  status = 'success';
  await next.resume(() => true);
  await pass(0);
  expect(onPaid.mock.calls.flat()).toMatchObject([{orderNo: 'N2'}]);

  status = 'pending';
  createPayments({ask, onPaid}).attend(order('N3'), jest.fn());
  await pass(0);
  ask.mockClear();
  jest.setSystemTime(Date.now() + 3 * 60 * MINUTE_MS);
  for (const _start of [1, 2]) {
    await createPayments({ask, onPaid}).resume(() => true);
    await pass(0);
  }
  expect(ask).toHaveBeenCalledTimes(1);
});

it('tells a dialog that its code is void', async () => {
  const decide = jest.fn();
  createPayments({ask, onPaid}).attend(order('N4'), decide);
  await pass(119 * MINUTE_MS);
  expect(decide).not.toHaveBeenCalled();
  await pass(2 * MINUTE_MS);
  expect(decide.mock.calls).toEqual([[false, '二维码已过期，请重新下单']]);
});

it('knows a payment that was made in time, though the device slept until its code was void', async () => {
  const decide = jest.fn();
  createPayments({ask, onPaid}).attend(order('N5'), decide);
  jest.setSystemTime(Date.now() + 9 * 60 * MINUTE_MS);
  ask.mockResolvedValueOnce({success: false, noAnswer: true} as never);
  await pass(3000);
  expect(decide).not.toHaveBeenCalled();
  status = 'success';
  await pass(3000);
  expect(decide.mock.calls).toEqual([[true, undefined]]);
  expect(onPaid).toHaveBeenCalledTimes(1);
});
