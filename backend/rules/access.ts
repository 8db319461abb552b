import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';
import {chinaDay} from '../data/time.ts';
import type {Call} from '../web/http.ts';
import {activeMembership} from './organizations.ts';

/** The users whose rows this one may read: himself and, for an organisation's administrator, all who have joined it. */
function readableOwners(state: State, user: User): Set<string> {
  const owners = new Set([user.user_id]);
  const membership = activeMembership(state, user.user_id);
  if (membership && membership.user_role !== 'member') {
    for (const other of state.memberships.all()) {
      const hasJoined = other.status === 'active' || other.status === 'inactive';
      if (other.org_id === membership.org_id && hasJoined) owners.add(other.user_id);
    }
  }
  return owners;
}

export function mayRead(state: State, user: User, row: {user_id: string}): boolean {
  return user.platform.can_view || readableOwners(state, user).has(row.user_id);
}

/** The test for a list: platform administrators may ask for one user's rows or for those of one day. */
export function listFilter(state: State, c: Call): (row: {user_id: string; created_at: string}) => boolean {
  const {specific_user_id, date} = c.req.query();
  if (c.var.user.platform.can_view) {
    if (specific_user_id) return row => row.user_id === specific_user_id;
    if (date) return row => chinaDay(row.created_at) === date;
  }
  const owners = readableOwners(state, c.var.user);
  return row => owners.has(row.user_id);
}
