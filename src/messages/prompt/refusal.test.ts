import type {InterruptOption, InterruptPayload} from '@/state/chat/types';
import {findRefusal, type Balance} from './refusal';

const POOR = '小鱼干余额不足以支持该查询，请充值后重试';
const LIMITED = '小鱼干额度不足以支持该查询，请联系管理员提升额度后重试';
const NO_TICKET = '审批票据缺失，请重新发起授权';

const points = (credit: number): Balance => ({credit, quotaEnabled: false, remainingQuota: 0});
const limit = (remainingQuota: number): Balance => ({credit: 0, quotaEnabled: true, remainingQuota});
const costs = (credit?: number): InterruptOption => ({label: '查', value: 1, credit});

it.each<[string, Partial<InterruptPayload>, InterruptOption | null, Balance, string | null]>([
  ['more than the user has', {}, costs(30), points(20), POOR],
  ['as much as the user has', {}, costs(20), points(20), null],
  ['something free without any points', {}, costs(0), points(-5), null],
  ['within the limit, whatever the points', {}, costs(30), limit(50), null],
  ['more than the limit', {}, costs(60), limit(50), LIMITED],
  ['something free when the limit is exceeded', {}, costs(0), limit(-1), LIMITED],
  ['something without a price when the limit is exceeded', {}, costs(), limit(-1), null],
  ['another batch when the limit is exceeded', {}, null, limit(-1), null],
  ['a paid step without its ticket', {approval_scope: 'paid_tools_batch'}, costs(), points(9), NO_TICKET],
  ['a step without a ticket that needs none', {approval_scope: 'other'}, costs(), points(9), null],
  [
    'contacts with a ticket',
    {approval_scope: 'hunter_contacts_batch', approval_id: 7},
    null,
    points(9),
    null,
  ],
])('judges %s', (_what, payload, option, balance, refusal) => {
  expect(findRefusal(payload as InterruptPayload, option, balance)).toBe(refusal);
});
