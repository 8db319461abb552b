import {useEffect} from 'react';
import {useIsInFront} from '@/navigation/useIsInFront';
import {noteConversationInView} from '@/onetalk/sync/unseen';
import {keepFresh} from '@/state/freshness/freshness';
import {findListed} from '@/state/workspace/inquiries/findListed';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';

/**
 * Keeps the conversation open in the inbox page while the user reads it, so that the page tells of all that changes
 * there. Opening it marks it as read for the buyer, so that waits until the user sees it.
 */
export function useFollowConversation(): void {
  const store = useWorkspaceStore();
  const isInFront = useIsInFront();
  const news = useNavigationContext(({selectedAliInquirer, aliInquirers, aliConversation}) => {
    const row = selectedAliInquirer && findListed(aliInquirers, selectedAliInquirer.ali_inquirer_id);
    return row && [row.sessionMeta.lastMsgId, row.unread_count, aliConversation].join();
  });

  const buyer = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id);
  useEffect(() => (isInFront && buyer ? noteConversationInView(buyer) : undefined), [buyer, isInFront]);

  useEffect(() => {
    if (!isInFront) return;
    const read = () => {
      const {selectedAliInquirer, refreshAliInquirerMessages} = store.getState();
      if (selectedAliInquirer) void refreshAliInquirerMessages(selectedAliInquirer);
    };
    read();
    return keepFresh('openInquiry', read);
  }, [isInFront, news, store]);
}
