import {useMemo} from 'react';
import {isSameId} from '@/core/ids';
import {isPresent} from '@/core/readers';
import {useAuthContext} from '@/core/session/AuthProvider';
import type {ProspectTag} from '@/state/customers/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isOrgAdminUser} from '@/state/workspace/roles';
import {filterTagsByUserId, sortTagsForDisplay} from './tagRules';

/**
 * The tags that fit the companies in view, in the order in which they are shown. An organisation's administrator gets every member's tags from the
 * server and sees those of one: of the given owner, else of the member being viewed, else the own ones.
 */
export function useScopedProspectTags(tags: ProspectTag[], owner?: string | null): ProspectTag[] {
  const isOrgAdmin = useNavigationContext(workspace => isOrgAdminUser(workspace.userInfo));
  const viewedMember = useNavigationContext(workspace => workspace.selectedOrgMemberUserId);
  const userId = useAuthContext(auth => auth.authData?.userId);

  return useMemo(() => {
    if (!isOrgAdmin) return sortTagsForDisplay(tags);
    const hasOwner = isPresent(owner);
    const scope = hasOwner ? owner : (viewedMember ?? userId);
    const keepsOwnerless = hasOwner ? isSameId(owner, userId) : viewedMember === null;
    return sortTagsForDisplay(filterTagsByUserId(tags, scope, keepsOwnerless));
  }, [isOrgAdmin, tags, owner, viewedMember, userId]);
}
