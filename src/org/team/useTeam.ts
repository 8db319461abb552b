import {useCallback, useEffect, useReducer, useState} from 'react';
import type {OrganizationMember, OrganizationMemberPage, OrgPointsAccount} from '@/api/organizationRecords';
import type {LoadPhase} from '@/core/loadPhase';
import {takeAnswer} from '@/core/questions';
import {keepFresh} from '@/state/freshness/freshness';
import {getSeatStatsDisplay} from '@/state/org/memberDisplay';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useKeyword} from '../parts/useKeyword';

const NOBODY: OrganizationMember[] = [];
const UNKNOWN_SEATS = {assigned: '--', remaining: '--'};

/** The seats of an organisation, and its members: all of them, or those that a search finds. */
export function useTeam(orgId: number, searchText: string) {
  const [reloads, reload] = useReducer((count: number) => count + 1, 0);
  const account = useAccount(orgId, reloads);
  useEffect(() => keepFresh('teamFigures', reload), []);
  return {
    ...useMembers(orgId, useKeyword(searchText), reloads),
    // No seat is said to be free or taken before that is known.
    seatStats: account ? getSeatStatsDisplay(account.seat_used, account.seat_limit) : UNKNOWN_SEATS,
    reload,
  };
}

function useAccount(orgId: number, reloads: number) {
  const fetchPoints = useOrgContext(org => org.fetchOrganizationPoints);
  const [account, setAccount] = useState<OrgPointsAccount>();
  useEffect(
    () => takeAnswer(fetchPoints(orgId), answer => answer && setAccount(answer)),
    [fetchPoints, orgId, reloads],
  );
  return account;
}

function useMembers(orgId: number, keyword: string, reloads: number) {
  const held = useOrgContext(org => org.members);
  const hasMore = useOrgContext(org => org.hasMoreMembers);
  const heldPhase = useOrgContext(org => org.membersPhase);
  const refreshMembers = useOrgContext(org => org.refreshMembers);
  const fetchUsers = useOrgContext(org => org.fetchOrganizationUsers);
  const [answer, setAnswer] = useState<{keyword: string; page: OrganizationMemberPage | null}>();

  const search = useCallback(async () => {
    const page = await fetchUsers(orgId, {keyword, page: 1, page_size: 20});
    const take = (before: typeof answer) => (page || before?.keyword !== keyword ? {keyword, page} : before);
    return take;
  }, [fetchUsers, keyword, orgId]);
  // A change of a member shows in what was found, too. What was found before stays until then.
  useEffect(
    () => (keyword ? takeAnswer(search(), setAnswer) : undefined),
    [keyword, search, reloads, held.length],
  );

  if (!keyword) {
    return {members: held, hasMore, phase: heldPhase, retry: () => refreshMembers(orgId)};
  }
  const {page} = answer?.keyword === keyword ? answer : {};
  const phase: LoadPhase = page ? 'read' : page === null ? 'failed' : 'unread';
  const members = page?.items ?? NOBODY;
  return {
    members,
    hasMore: (page?.total ?? 0) > members.length,
    phase,
    retry: async () => setAnswer(await search()),
  };
}
