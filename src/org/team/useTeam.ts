import {useEffect, useReducer, useState} from 'react';
import type {OrganizationMember, OrgPointsAccount} from '@/api/organizationRecords';
import {takeAnswer} from '@/core/takeAnswer';
import {getSeatStatsDisplay} from '@/state/org/memberDisplay';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isPlainMember} from '@/state/workspace/roles';

const TYPING_PAUSE_MS = 300;
const NOBODY: OrganizationMember[] = [];

/** The seats of an organisation, and its members: all of them, or those that a search finds. */
export function useTeam(orgId: number, searchText: string) {
  const [reloads, reload] = useReducer((count: number) => count + 1, 0);
  const account = useAccount(orgId, reloads);
  return {
    ...useMembers(orgId, useKeyword(searchText), reloads),
    seatStats: getSeatStatsDisplay(account?.seat_used, account?.seat_limit),
    reload,
  };
}

function useKeyword(searchText: string): string {
  const [keyword, setKeyword] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setKeyword(searchText.trim()), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [searchText]);
  return keyword;
}

function useAccount(orgId: number, reloads: number) {
  const fetchPoints = useOrgContext(org => org.fetchOrganizationPoints);
  const [account, setAccount] = useState<OrgPointsAccount>();
  // Whoever has just handed over the lead is still on this page, and would be refused.
  const mayAsk = !useNavigationContext(isPlainMember);
  useEffect(() => {
    if (!mayAsk) return undefined;
    return takeAnswer(fetchPoints(orgId), answer => answer && setAccount(answer));
  }, [fetchPoints, mayAsk, orgId, reloads]);
  return account;
}

function useMembers(orgId: number, keyword: string, reloads: number) {
  const held = useOrgContext(org => org.members);
  const refreshMembers = useOrgContext(org => org.refreshMembers);
  const fetchUsers = useOrgContext(org => org.fetchOrganizationUsers);
  const [answer, setAnswer] = useState({question: '', found: NOBODY});
  // The number of members and not their list: each load of an empty organisation gives a new one.
  const question = keyword || held.length === 0 ? `${reloads} ${held.length} ${keyword}` : undefined;

  useEffect(() => {
    if (question === undefined) return undefined;

    const request = keyword
      ? fetchUsers(orgId, {keyword, page: 1, page_size: 20}).then(page => page?.items ?? NOBODY)
      : refreshMembers(orgId);
    return takeAnswer(request, found => setAnswer({question, found}));
  }, [fetchUsers, keyword, orgId, question, refreshMembers]);

  return {
    members: keyword ? answer.found : held,
    isLoading: question !== undefined && question !== answer.question,
  };
}
