import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {ProspectCompany} from '@/state/customers/types';

/** Whether the company is the signed-in user's to work with. The platform's staff only look on. */
export const useIsOwner = ({user_id}: ProspectCompany): boolean =>
  useNavigationContext(({ownUserId, isAdmin}) => !isAdmin && ownUserId !== null && ownUserId === user_id);
