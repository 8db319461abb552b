import {useEffect} from 'react';
import {useIsInFront} from '@/navigation/useIsInFront';
import {noteConversationInView} from '@/onetalk/sync/unreadNews';
import {keepFresh} from '@/state/freshness/freshness';
import {findListed} from '@/state/workspace/inquiries/inquirerList';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';

/**
 * Reads the open conversation again when its row in the list tells of another message. Reading it marks it as read
 * for the buyer, so that waits until the user sees it.
 */
export function useFollowConversation(): void {
  const store = useWorkspaceStore();
  const isInFront = useIsInFront();
  const lastMessageId = useNavigationContext(({selectedAliInquirer, aliInquirers}) =>
    selectedAliInquirer
      ? findListed(aliInquirers, selectedAliInquirer.ali_inquirer_id)?.sessionMeta.lastMsgId
      : undefined,
  );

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
  }, [isInFront, lastMessageId, store]);
}
