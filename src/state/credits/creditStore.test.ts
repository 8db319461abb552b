import type {PointsFlow} from '@/api/credits';
import {setGlobalToastAdapter} from '@/core/toast';
import {muteConsole} from '@/testing/muteConsole';
import {signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {sessionOf} from '@/testing/testWorkspace';
import {createCreditStore, type CreditStore} from './creditStore';

const account = (available_points: unknown, more: object = {}) => ({
  data: {account: {member_type: 4}, available_points, month_used_points: 0, ...more},
});

/** A ledger that answers page by page, the newest entry first. */
class Ledger {
  entries: PointsFlow[] = [];

  constructor(count: number) {
    for (let id = 1; id <= count; id++) this.add(id);
  }

  add(id: number) {
    this.entries.unshift({
      id,
      flow_no: `F${id}`,
      title: '对话',
      created_at: '',
      total_points: -1,
      points_details: [],
    });
  }

  reply({path}: SentRequest) {
    const page = Number(new URLSearchParams(path.split('?')[1]).get('page'));
    const items = this.entries.slice((page - 1) * 100, page * 100);
    return Response.json({data: {items}, total: this.entries.length, page, page_size: 100});
  }
}

const UNKNOWN = '网络中断，暂不确定是否成功，请核对后再操作';

let server: TestServer;
let credits: CreditStore;
let ledger: Ledger;
let balance: unknown;

const notice = (id: number, created_at: string) => ({id, type: 'free' as const, created_at});

const state = () => credits.store.getState();
const flows = () => server.requests.filter(({path}) => path.includes('/points/flows'));
const settle = () => jest.advanceTimersByTimeAsync(2000);

beforeEach(async () => {
  jest.useFakeTimers();
  await signIn('T1');
  muteConsole();
  credits = createCreditStore();
  ledger = new Ledger(3);
  balance = account(1200);
  server = new TestServer();
  server.replyWith((request: SentRequest) => {
    if (request.path.includes('/points/flows')) return ledger.reply(request);
    if (request.path.endsWith('/points')) return Response.json(balance);
    return Response.json({code: 200, data: null});
  });
});

afterEach(() => {
  // Ends the loads, which would go on with real timers.
  credits.follow(null);
  jest.useRealTimers();
});

it('loads the offers and the invitation code after a start without a network', async () => {
  server.replyWith(() => Promise.reject(new TypeError('Failed to fetch')));
  credits.follow(sessionOf('u1'));
  await jest.advanceTimersByTimeAsync(60_000);
  server.replyWith({code: 200, data: {code: 'AB12CD', packages: [{member_key: 'free'}]}});
  await jest.advanceTimersByTimeAsync(3000);
  expect(state()).toMatchObject({personalInvitationCode: {code: 'AB12CD'}, purchasableVipInfo: {free: {}}});
});

it('loads what a price needs first when a user signs in, and the notices last', async () => {
  credits.follow(sessionOf('u1'));
  await jest.advanceTimersByTimeAsync(1400);
  const paths = [
    '/users/u1/points',
    '/recharge/member/packages/purchasable',
    '/users/u1/points/flows?page=1&page_size=100',
    '/recharge/packages?package_type=FIXED_PACKAGE',
    '/invitation-code/personal',
  ];
  expect(server.requests.map(({path}) => path)).toEqual(paths);
  await settle();
  expect(server.last?.path).toBe('/notify-messages');
  expect(server.last?.headers.Authorization).toBe('Bearer token-u1');
  expect(state()).toMatchObject({credit: 1200, account: {member_type: 4}});
});

it.each([
  ['a count as text', account('1200'), {credit: 1200, quotaPoints: 0, remainingQuota: 0}],
  ['no number', account('abc'), {credit: 0}],
  [
    'a limit',
    account(5, {month_used_points: '120', quota: {quota_enabled: true, quota_points: 500}}),
    {quotaEnabled: true, quotaPoints: 500, remainingQuota: 380},
  ],
  [
    'a limit that is off',
    account(5, {month_used_points: 50, quota: {quota_enabled: false, quota_points: null}}),
    {quotaEnabled: false, quotaPoints: 0, remainingQuota: -50},
  ],
])('reads %s', async (_rule, reply, expected) => {
  balance = reply;
  credits.follow(sessionOf('u1'));
  await settle();
  expect(state()).toMatchObject(expected);
});

describe('the ledger', () => {
  const ids = () => state().creditDetail.map(({id}) => id);
  const allIds = () => ledger.entries.map(({id}) => id);
  const start = async (count: number) => {
    ledger = new Ledger(count);
    credits.follow(sessionOf('u1'));
    await settle();
  };

  it('of 7,000 entries takes one request at a start, and one for each page that somebody looks for', async () => {
    await start(7000);
    expect(flows()).toHaveLength(1);
    expect(ids()).toEqual(allIds().slice(0, 100));
    // Two come in between and push all others down.
    ledger.add(7001);
    ledger.add(7002);
    await state().readOlderEntries();
    await state().refreshCreditDetail();
    await state().readOlderEntries();
    expect(ids()).toEqual(allIds().slice(0, 300));
    // One of them for the two.
    expect(flows()).toHaveLength(5);
  });

  it('ends with its last entry, keeps those without a number, and misses none after a long absence', async () => {
    ledger = new Ledger(150);
    delete ledger.entries[0]?.id;
    ledger.entries[1] = null as never;
    credits.follow(sessionOf('u1'));
    await settle();
    await state().refreshCreditDetail();
    await state().readOlderEntries();
    expect(state()).toMatchObject({hasOlderEntries: false, creditDetail: {length: 150}});
    for (let id = 151; id <= 251; id += 1) ledger.add(id);
    await state().refreshCreditDetail();
    expect(state()).toMatchObject({hasOlderEntries: false, creditDetail: {length: 251}});
  });

  it('is read again only when the balance has moved, once for ten charges', async () => {
    await start(3);
    server.requests = [];
    await state().refreshCredit();
    expect(flows()).toHaveLength(0);
    balance = account(1150);
    ledger.add(4);
    await Promise.all(Array.from({length: 10}, () => state().refreshCredit()));
    await settle();
    expect(flows()).toHaveLength(1);
    expect(ids()).toEqual([4, 3, 2, 1]);
  });

  it('stays when it cannot be read, and is asked for again when it was never read', async () => {
    await start(3);
    server.replyWith({error: '服务繁忙'}, 500);
    await state().refreshCreditDetail();
    expect(state()).toMatchObject({ledgerPhase: 'read', creditDetail: {length: 3}});
    credits.follow(sessionOf('u2'));
    await settle();
    expect(state()).toMatchObject({ledgerPhase: 'failed', plansPhase: 'failed', accountPhase: 'failed'});
    server.replyWith((request: SentRequest) => ledger.reply(request));
    credits.rereadRefused();
    await settle();
    expect(state()).toMatchObject({ledgerPhase: 'read', creditDetail: {length: 3}});
  });
});

it('shows a new user nothing of the former one, not even a late answer', async () => {
  credits.follow(sessionOf('u1'));
  await settle();
  let answerLate: (() => void) | undefined;
  server.replyWith(
    () => new Promise<Response>(resolve => (answerLate = () => resolve(Response.json(account(999))))),
  );
  const late = state().refreshCredit();
  await jest.advanceTimersByTimeAsync(0);
  server.replyWith({error: 'no'}, 500);
  credits.follow(null);
  credits.follow(sessionOf('u2'));
  expect(state()).toMatchObject({credit: 0, account: null, creditDetail: [], accountPhase: 'unread'});
  answerLate?.();
  await late;
  expect(state().credit).toBe(0);
});

it.each([
  ['tells of a payment', false, 1],
  ['says nothing of it to whoever comes after the payer', true, 0],
])('%s', async (_case, hasLeft, told) => {
  const toast = jest.fn();
  setGlobalToastAdapter({show: toast});
  credits.follow(sessionOf('u1'));
  await settle();
  const balanceRead = Promise.withResolvers<Response>();
  server.replyWith(({path}: SentRequest) =>
    path.includes('/recharge/status')
      ? Response.json({data: {status: 'success'}})
      : balanceRead.promise.then(reply => reply.clone()),
  );
  state().followPayment({orderNo: 'N1', kind: 'points'});
  await jest.advanceTimersByTimeAsync(3000);
  if (hasLeft) credits.follow(null);
  balanceRead.resolve(Response.json(balance));
  await settle();
  expect(toast).toHaveBeenCalledTimes(told);
});

it('shows points that come some seconds after their payment', async () => {
  credits.follow(sessionOf('u1'));
  await settle();
  server.replyWith(({path}: SentRequest) =>
    Response.json(path.includes('/recharge/status') ? {data: {status: 'success'}} : balance),
  );
  state().followPayment({orderNo: 'N1', kind: 'points'});
  await jest.advanceTimersByTimeAsync(9000);
  expect(state().credit).toBe(1200);
  balance = account(2200);
  await jest.advanceTimersByTimeAsync(3000);
  expect(state()).toMatchObject({credit: 2200, openPayments: []});
});

it('does not bring a spent balance back with an older answer', async () => {
  credits.follow(sessionOf('u1'));
  await settle();
  const answers: ((points: number) => void)[] = [];
  server.replyWith(
    () => new Promise<Response>(resolve => answers.push(points => resolve(Response.json(account(points))))),
  );
  const loads = [state().refreshCredit(), state().refreshCredit()];
  await jest.advanceTimersByTimeAsync(0);
  answers[1]?.(700);
  await loads[1];
  answers[0]?.(1200);
  await loads[0];
  expect(state().credit).toBe(700);
});

it('keeps each notice once and lets it go only when the server has', async () => {
  credits.follow(sessionOf('u1'));
  await settle();
  state().addNotifyMessage(notice(1, 'a'));
  state().addNotifyMessage(notice(2, 'a'));
  state().addNotifyMessage(notice(1, 'b'));
  expect(state().notifyMessages).toEqual([notice(2, 'a'), notice(1, 'b')]);
  server.replyWith({code: 404});
  expect(await state().readNotifyMessage(2)).toBe(false);
  expect(state().notifyMessages).toHaveLength(2);
  server.replyWith({code: 200});
  expect(await state().readNotifyMessage(2)).toBe(true);
  expect(state().notifyMessages).toEqual([notice(1, 'b')]);
});

it.each([
  ['has arrived', true, {success: true}, undefined],
  ['has not', false, {success: false, error: '网络中断，操作未生效，请重试'}, '网络中断，操作未生效，请重试'],
  ['is beyond knowing', undefined, {success: false, error: UNKNOWN}, UNKNOWN],
])('tells the truth of a request that %s when its answer is lost', async (...row) => {
  const [, hasArrived, cancelled, refusal] = row;
  credits.follow(sessionOf('u1'));
  await settle();
  server.replyWith(({method, path}: SentRequest) => {
    if (method === 'POST' || hasArrived === undefined)
      return Promise.reject(new TypeError('Failed to fetch'));
    if (path.endsWith('/personal'))
      return Response.json({code: 200, data: {is_bound_invitation_code: hasArrived}});
    const wechat_subscription = {status: hasArrived ? 'TERMINATED' : 'SIGNED'};
    return Response.json(account(1200, {wechat_subscription}));
  });
  const ending = state().cancelWechatSubscription();
  const redeeming = state()
    .activateInvitationCodeReward({code: 'AB12CD'})
    .then(
      () => undefined,
      (failure: Error) => failure.message,
    );
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await ending).toMatchObject(cancelled);
  expect(await redeeming).toBe(refusal);
});

it('calls a contract ended that was ended on another device', async () => {
  credits.follow(sessionOf('u1'));
  await settle();
  let status = 'SIGNED';
  server.replyWith(({method}: SentRequest) =>
    Response.json(
      method === 'POST'
        ? {code: 400, message: '没有生效中的连续包月', data: null}
        : account(1200, {wechat_subscription: {status}}),
    ),
  );
  expect(await state().cancelWechatSubscription()).toMatchObject({success: false});
  status = 'TERMINATED';
  expect(await state().cancelWechatSubscription()).toEqual({success: true});
  expect(state().wechatSubscription).toMatchObject({status});
});

it('does not call the own invitation code invalid', async () => {
  const toast = jest.fn();
  setGlobalToastAdapter({show: toast});
  server.replyWith({code: 200, data: {code: 'AB12CD', is_bound_invitation_code: false}});
  credits.follow(sessionOf('u1'));
  await settle();
  server.requests.length = 0;
  expect(await state().redeemInvitationCode('ab12cd', false)).toBe(true);
  expect(toast).toHaveBeenCalledWith('这是您自己的邀请码，请分享给好友使用', 'info', 3000);
  expect(server.requests).toEqual([]);
});

it('sends nothing for a contract or a code without a session', async () => {
  expect(await state().cancelWechatSubscription()).toEqual({success: false, error: '未登录'});
  expect(await state().activateInvitationCodeReward({code: 'AB12CD'})).toBeNull();
  expect(server.requests).toEqual([]);
});

it('names the kinds of entries', () => {
  expect([12, 4, 99].map(state().getBizTypeName)).toEqual(['搜索工具调用', '', '']);
});
