import {formatBalance} from './points';
import {findPointsRefusal, setSupplier} from './refusal';
import {spendableOf, type Purse} from './spendable';

const POOR = '小鱼干余额不足以支持该查询，请充值后重试';
const LIMITED = '小鱼干额度不足以支持该查询，请联系管理员提升额度后重试';
const RAISE = '您的小鱼干额度不足以支持该查询，请先在网页端或桌面端的团队管理中提升额度';
const ASK = '小鱼干不足以支持该查询，请联系管理员后重试';

type Supplier = Parameters<typeof setSupplier>[0];

const purse = (fields: Partial<Purse>): Purse => ({
  accountPhase: 'read',
  account: null,
  credit: 0,
  quotaEnabled: false,
  remainingQuota: 0,
  ...fields,
});
const unlimited = {member_type: 3, member_expired: false, member_expire_at: ''};

it.each<[string, Partial<Purse>, string]>([
  ['an account that was never read', {accountPhase: 'failed', credit: 9}, '–'],
  ['somebody alone', {credit: 4750, remainingQuota: -5}, '4,750'],
  ['somebody who owes for his last answer', {credit: -15}, '-15'],
  ['a member below his limit', {credit: 4750, quotaEnabled: true, remainingQuota: 533}, '533'],
  ['a member whose team has nothing left', {credit: 20, quotaEnabled: true, remainingQuota: 533}, '20'],
  ['one who has used more than his limit', {credit: 4750, quotaEnabled: true, remainingQuota: -16}, '0'],
  ['an unlimited member', {account: unlimited}, '不限量'],
  ['one whose unlimited time is over', {account: {...unlimited, member_expired: true}, credit: 3}, '3'],
  ['an unlimited team with a limit', {account: unlimited, quotaEnabled: true, remainingQuota: 50}, '50'],
])('shows %s what can be spent', (_who, fields, text) => {
  expect(formatBalance(spendableOf(purse(fields)))).toBe(text);
});

it.each<[string, number | undefined, Partial<Purse>, Supplier, string | null]>([
  ['more than the user has', 30, {credit: 20}, 'himself', POOR],
  ['as much as the user has', 20, {credit: 20}, 'himself', null],
  ['something free without any points', 0, {credit: -5}, 'himself', null],
  ['anything before the balance is known', 30, {accountPhase: 'unread'}, 'himself', null],
  ['anything for an unlimited member', 30, {account: unlimited}, 'himself', null],
  [
    'what is within the limit',
    30,
    {credit: 99, quotaEnabled: true, remainingQuota: 50},
    'administrator',
    null,
  ],
  ['more than the limit', 60, {credit: 99, quotaEnabled: true, remainingQuota: 50}, 'administrator', LIMITED],
  ["more than an administrator's own limit", 60, {credit: 99, quotaEnabled: true}, 'service', RAISE],
  [
    'something free over the limit',
    0,
    {credit: 9, quotaEnabled: true, remainingQuota: -1},
    'administrator',
    LIMITED,
  ],
  ['no price over the limit', undefined, {quotaEnabled: true, remainingQuota: -1}, 'administrator', null],
  ['more than the team has', 30, {credit: 20, quotaEnabled: true, remainingQuota: 50}, 'administrator', ASK],
  ['more than both hold', 60, {credit: 20, quotaEnabled: true, remainingQuota: 50}, 'administrator', ASK],
])('judges %s', (_what, price, fields, supplier, refusal) => {
  setSupplier(supplier);
  expect(findPointsRefusal(price, purse(fields))).toBe(refusal);
});
