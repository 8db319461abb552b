import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {ProspectCompany} from '@/state/customers/types';

/** Whether the company is the signed-in user's. An administrator may look at those of others. */
export const useIsOwner = ({user_id}: ProspectCompany): boolean =>
  useNavigationContext(({ownUserId}) => ownUserId !== null && ownUserId === user_id);
