import {useEffect, useState} from 'react';
import type {Announcement} from '@/api/notifications';
import {isPureWeb} from '@/core/platform';
import {removePageQuery} from '@/device/browsing/pageQuery';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useQuietMoment} from '@/ui/layers/useQuietMoment';

export type AccountDialog = 'invitation' | 'ledger';

export const isOrgInvitationPending = ({userInfo}: NavigationContext): boolean =>
  isPureWeb() && userInfo?.org_status === 'pending' && typeof userInfo.org_id === 'number';

/** An announcement that is still to be shown, unless the user has something else to answer first. */
function dueAnnouncement(workspace: NavigationContext): Announcement | undefined {
  const {notification, userInfo, creditModalOpen} = workspace;
  const isCentreDue = workspace.getCreditModalShouldOpenFromWindow();
  const isBusy = !userInfo?.phone || creditModalOpen || isCentreDue || isOrgInvitationPending(workspace);
  return !isBusy && notification?.status === 1 && !notification.is_read ? notification : undefined;
}

/** Which of the account's dialogs are open. It outlasts the favourites, which draw none of them. */
export function useAccountDialogs() {
  const [shown, open] = useState<AccountDialog>();
  const [announcement, setAnnouncement] = useState<Announcement>();
  const next = useNavigationContext(workspace =>
    shown === 'invitation' ? undefined : dueAnnouncement(workspace),
  );
  const due = useQuietMoment(next !== undefined) ? next : undefined;
  const readCurrentNotification = useNavigationContext(workspace => workspace.readCurrentNotification);
  const asksForCredits = useNavigationContext(workspace => workspace.getCreditModalShouldOpenFromWindow);
  const setCreditModalOpen = useNavigationContext(workspace => workspace.setCreditModalOpen);

  const [lastDue, setLastDue] = useState<Announcement>();
  if (due !== lastDue) {
    setLastDue(due);
    if (due) setAnnouncement(due);
  }
  useEffect(() => {
    if (due) void readCurrentNotification();
  }, [due, readCurrentNotification]);

  useEffect(() => {
    if (asksForCredits()) {
      setCreditModalOpen(true);
      // It was asked for once, and not anew at every load of the page.
      removePageQuery('modal');
    }
    // Left by a popover of earlier versions.
    getGlobalStorageManager()
      .remove('FREE_POINTS_POPOVER_DISMISSED')
      .catch(() => undefined);
  }, [asksForCredits, setCreditModalOpen]);

  return {
    shown,
    open,
    close: () => open(undefined),
    announcement,
    closeAnnouncement: () => setAnnouncement(undefined),
  };
}
