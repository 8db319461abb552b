import type {Membership, User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {refuse} from '../web/refusal.ts';
import {phoneDigits, userByContact} from './codes.ts';

export function activeMembership(state: State, userId: string): Membership | undefined {
  return state.memberships.find(row => row.user_id === userId && row.status === 'active');
}

export const occupiesSeat = (row: Membership) => row.status === 'active' || row.status === 'pending';

export function superAdminOf(state: State, organizationId: number): User | undefined {
  const leader = state.memberships.find(
    row => row.org_id === organizationId && row.user_role === 'super_admin',
  );
  return leader && state.userByUuid(leader.user_id);
}

/** Whoever has no account yet gets one. */
export function invitedUser(state: State, email?: string, phone?: string): User {
  const address = email?.trim().toLowerCase() || phoneDigits(phone ?? '');
  if (!address) refuse(400, '请填写手机号或邮箱');
  return userByContact(state, address) ?? state.users.insert(email ? {email: address} : {phone: address});
}
