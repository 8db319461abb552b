import {useMemo} from 'react';
import {isSameId} from '@/core/ids';
import {useAuthContext} from '@/core/session/AuthProvider';
import type {NavigationContext} from './NavigationContext';
import {useNavigationContext} from './NavigationProvider';
import {isOrgAdminUser} from './roles';

interface Owned {
  id: number;
  /** Absent from what the user has just begun. */
  user_id?: string | null;
}

/** Platform staff are sent what they have asked for, and a plain member only what is his. */
const isSentForeignRows = ({userInfo, isAdmin}: NavigationContext): boolean =>
  !isAdmin && (userInfo === null || isOrgAdminUser(userInfo));

/**
 * Whose rows are in view: those of the member whom an organisation's administrator looks at, else the user's own.
 * Undefined where there are no others to tell them from.
 */
export function useOwnerInView(isOwnView = false): string | undefined {
  const userId = useAuthContext(auth => auth.authData?.userId);
  const viewedMember = useNavigationContext(workspace => workspace.selectedOrgMemberUserId);
  const isMixed = useNavigationContext(isSentForeignRows);
  return isMixed ? (!isOwnView && viewedMember) || userId : undefined;
}

function useRowsOf<Row extends Owned>(rows: readonly Row[], owner: string | undefined): readonly Row[] {
  const userId = useAuthContext(auth => auth.authData?.userId);
  return useMemo(() => {
    if (!owner) return rows;
    const isOwn = isSameId(owner, userId);
    const shown = rows.filter(({user_id}) => (user_id ? isSameId(user_id, owner) : isOwn));
    return shown.length === rows.length ? rows : shown;
  }, [rows, owner, userId]);
}

/**
 * Whatever lists, counts or searches chats or files takes them from one of these two. An administrator is sent the
 * rows of all members, and the stores keep them: the team's pages look up colleagues' chats there.
 */
export const useRowsInView = <Row extends Owned>(rows: readonly Row[]) => useRowsOf(rows, useOwnerInView());

/** For the lists that have no choice of a member beside them. */
export const useOwnRows = <Row extends Owned>(rows: readonly Row[]) => useRowsOf(rows, useOwnerInView(true));
