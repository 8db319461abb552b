import type {PointsFlow} from '@/api/credits';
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

it('loads everything in turn when a user signs in, the notices last', async () => {
  expect(state().creditDetail).toHaveLength(1);
  credits.follow(sessionOf('u1'));
  await jest.advanceTimersByTimeAsync(1400);
  const paths = [
    '/users/u1/points',
    '/users/u1/points/flows?page=1&page_size=100',
    '/recharge/packages?package_type=FIXED_PACKAGE',
    '/invitation-code/personal',
    '/recharge/member/packages/purchasable',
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
  it('is read whole', async () => {
    ledger = new Ledger(250);
    credits.follow(sessionOf('u1'));
    await settle();
    expect(flows()).toHaveLength(3);
    expect(state().creditDetail.map(({id}) => id)).toEqual(ledger.entries.map(({id}) => id));
  });

  it('keeps an entry without an id, and goes on behind one that is no record', async () => {
    ledger = new Ledger(150);
    delete ledger.entries[0]?.id;
    ledger.entries[1] = null as never;
    credits.follow(sessionOf('u1'));
    await settle();
    expect(state().creditDetail).toHaveLength(150);
    expect(state().creditDetail[0]).toMatchObject({flow_no: 'F150'});
  });

  it.each([200, 10_000])('of %i entries takes one request to bring up to date', async count => {
    ledger = new Ledger(count);
    credits.follow(sessionOf('u1'));
    await settle();
    server.requests = [];
    ledger.add(count + 1);
    await credits.refreshAfterCharge();
    expect(flows()).toHaveLength(1);
    expect(state().creditDetail).toEqual(ledger.entries);
  });

  it('is read once more for ten charges during one load', async () => {
    credits.follow(sessionOf('u1'));
    await Promise.all(Array.from({length: 10}, () => credits.refreshAfterCharge()));
    expect(flows()).toHaveLength(2);
  });

  it('stays when a page cannot be read', async () => {
    credits.follow(sessionOf('u1'));
    await settle();
    server.replyWith({error: '服务繁忙'}, 500);
    await state().refreshCreditDetail();
    expect(state().creditDetail).toEqual(ledger.entries);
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
  expect(state()).toMatchObject({credit: 0, account: null, creditDetail: [{flow_no: ''}]});
  answerLate?.();
  await late;
  expect(state().credit).toBe(0);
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

it('sends nothing for a contract or a code without a session', async () => {
  expect(await state().cancelWechatSubscription()).toEqual({success: false, error: '未登录'});
  expect(await state().activateInvitationCodeReward({code: 'AB12CD'})).toBeNull();
  expect(server.requests).toEqual([]);
});

it('names the kinds of entries', () => {
  expect([12, 4, 99].map(state().getBizTypeName)).toEqual(['搜索工具调用', '', '']);
});
