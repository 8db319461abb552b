import type {InterruptPayload} from '@/state/chat/types';
import {findRefusal} from './refusal';

it.each([
  ['a paid step without its ticket', {approval_scope: 'paid_tools_batch'}, '审批票据缺失，请重新发起授权'],
  ['a step without a ticket that needs none', {approval_scope: 'other'}, null],
  ['contacts with a ticket', {approval_scope: 'hunter_contacts_batch', approval_id: 7}, null],
])('judges %s', (_what, payload, refusal) => {
  expect(findRefusal(payload as InterruptPayload)).toBe(refusal);
});
