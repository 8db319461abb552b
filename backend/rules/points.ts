import type {PointsDetail} from '../data/records.ts';
import type {LedgerEntry, Membership, User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {serverTime} from '../data/time.ts';
import {activeMembership, superAdminOf} from './organizations.ts';

const UNLIMITED = 3;

/** The members of an organisation share the account of its super administrator. */
export function accountHolder(state: State, user: User): User {
  const membership = activeMembership(state, user.user_id);
  return (membership && superAdminOf(state, membership.org_id)) ?? user;
}

/** What a member gained and spent on the organisation's account. */
export const entriesOf = (state: State, {user_id, status, joined_at = ''}: Membership): LedgerEntry[] =>
  status === 'pending' ? [] : state.ledger.group(user_id).filter(entry => entry.created_at >= joined_at);

/** As a positive number. */
export function spentThisMonth(entries: readonly LedgerEntry[]): number {
  const month = serverTime().slice(0, 7);
  return entries
    .filter(entry => entry.total_points < 0 && entry.created_at.startsWith(month))
    .reduce((sum, entry) => sum - entry.total_points, 0);
}

/** What the user may still spend: the balance, or less where his organisation set a limit. */
export function spendablePoints(state: State, user: User): number {
  const holder = accountHolder(state, user);
  const isUnlimited = holder.member_type === UNLIMITED && holder.member_expire_at > serverTime();
  const balance = isUnlimited ? Infinity : holder.available_points;
  const membership = activeMembership(state, user.user_id);
  if (!membership?.quota_enabled || membership.quota_points === null) return balance;
  const rest = membership.quota_points - spentThisMonth(entriesOf(state, membership));
  // A quota may be lowered below what has been spent.
  return Math.min(balance, Math.max(0, rest));
}

/** Books a gain (above 0) or a charge (below 0) and changes the balance. */
export function bookPoints(
  state: State,
  user: User,
  title: string,
  details: PointsDetail[],
  more: Partial<LedgerEntry> = {},
): LedgerEntry {
  const total_points = details.reduce((sum, detail) => sum + detail.points, 0);
  accountHolder(state, user).available_points += total_points;
  return state.ledger.insert({user_id: user.user_id, title, total_points, points_details: details, ...more});
}
