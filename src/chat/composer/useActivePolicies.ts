import {useMemo} from 'react';
import {useTimeLabel} from '@/core/clock';
import {parseServerTime} from '@/core/time';
import type {ContactsPolicy} from '@/state/workspace/chats/conversationRequests';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

const useLasts = (until: string | null | undefined): boolean =>
  useTimeLabel(() => (until && parseServerTime(until).getTime() > Date.now() ? 'lasts' : '')) !== '';

/** The policies by which the open chat settles look-ups of key contacts without asking, until their time is over. */
export function useActivePolicies(): ContactsPolicy[] {
  const isApproving = useLasts(
    useNavigationContext(workspace => workspace.selectedConversation?.contacts_auto_approve_before),
  );
  const isRejecting = useLasts(
    useNavigationContext(workspace => workspace.selectedConversation?.contacts_auto_reject_before),
  );
  return useMemo(
    () => [...(isApproving ? (['approve'] as const) : []), ...(isRejecting ? (['reject'] as const) : [])],
    [isApproving, isRejecting],
  );
}
