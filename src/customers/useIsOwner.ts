import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {ProspectCompany} from '@/state/customers/types';

/** Whether the company is the signed-in user's. An administrator may look at those of others. */
export const useIsOwner = ({user_id}: ProspectCompany): boolean =>
  useNavigationContext(({userInfo}) => Boolean(userInfo?.user_id) && userInfo?.user_id === user_id);
