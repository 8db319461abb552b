import type {InterruptPayload} from '@/state/chat/types';

const NEEDS_TICKET = new Set(['paid_tools_batch', 'hunter_contacts_batch']);

/** Why the question can't be answered at all, in words for the user; null when nothing is in the way. */
export const findRefusal = ({approval_scope, approval_id}: InterruptPayload): string | null =>
  NEEDS_TICKET.has(approval_scope ?? '') && !approval_id ? '审批票据缺失，请重新发起授权' : null;
