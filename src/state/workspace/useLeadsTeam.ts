import {useEffect, useState} from 'react';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {useNavigationContext} from './NavigationProvider';
import {isOrgAdminUser} from './roles';

const KEY = 'leads_team';
const STORED = {namespace: 'user'} as const;

/**
 * Whether the user looks after a team. At a start his record comes later than his lists: until then it is as it
 * was the last time, so that what is only for leaders does not push the lists down.
 */
export function useLeadsTeam(): boolean {
  const isLeader = useNavigationContext(({userInfo}) => (userInfo ? isOrgAdminUser(userInfo) : undefined));
  const [wasLeader, setWasLeader] = useState(false);
  useEffect(() => {
    const storage = getGlobalStorageManager();
    const done =
      isLeader === undefined
        ? storage.get(KEY, STORED).then(value => setWasLeader(value === true))
        : storage.set(KEY, isLeader, STORED);
    done.catch(error => console.error('[Org] Failed to remember the lead:', error));
  }, [isLeader]);
  return isLeader ?? wasLeader;
}
