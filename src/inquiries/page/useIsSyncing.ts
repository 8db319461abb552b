import {useEffect, useState} from 'react';
import {useOneTalkEvent} from '@/onetalk/eventHub';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useQuietRefresh} from '../list/useInboxNews';

/** A sync that fails never tells of its end. */
const LONGEST_SYNC_MS = 40_000;

/** Whether the first sync after a sign-in to the inbox is under way, and there is nothing yet that it would cover. */
export function useIsSyncing(): boolean {
  const refresh = useQuietRefresh();
  const [startedAt, setStartedAt] = useState<number>();
  const handleSyncStart = () => setStartedAt(Date.now());
  const handleSyncEnd = () => setStartedAt(undefined);
  useOneTalkEvent('OneTalkSyncSessionListStart', handleSyncStart);
  useOneTalkEvent('OneTalkSyncSessionListEnd', handleSyncEnd);

  useEffect(() => {
    if (startedAt === undefined) return;
    const timer = setTimeout(() => {
      setStartedAt(undefined);
      refresh();
    }, LONGEST_SYNC_MS);
    return () => clearTimeout(timer);
  }, [refresh, startedAt]);

  const hasRows = useNavigationContext(workspace => workspace.aliInquirersPhase === 'read');
  return startedAt !== undefined && !hasRows;
}
