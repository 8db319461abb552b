import {apiCall} from '@/core/request/apiCall';
import type {Conversation} from '@/state/workspace/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

type PolicyTimes = Pick<Conversation, 'contacts_auto_approve_before' | 'contacts_auto_reject_before'>;

/** Keeps the user's choice for the rest of the day, for the chat's further look-ups. Yields whether it was kept. */
export function useContactsPolicy() {
  const setConversations = useNavigationContext(workspace => workspace.setConversations);
  const setSelectedConversation = useNavigationContext(workspace => workspace.setSelectedConversation);

  return async (chatId: number, policy: 'approve' | 'reject'): Promise<boolean> => {
    const {data, error, status} = await apiCall<{data?: PolicyTimes}>(
      `/chats/${encodeURIComponent(chatId)}/contacts-auto-policy`,
      {method: 'PUT', headers: {'Content-Type': 'application/json'}, body: JSON.stringify({policy})},
    );
    if (error || status >= 400) return false;
    if (data?.data) {
      const {contacts_auto_approve_before = null, contacts_auto_reject_before = null} = data.data;
      const withPolicy = <Chat extends Conversation | null>(chat: Chat): Chat =>
        chat && String(chat.id) === String(chatId)
          ? {...chat, contacts_auto_approve_before, contacts_auto_reject_before}
          : chat;
      setSelectedConversation(withPolicy);
      setConversations(chats => chats.map(withPolicy));
    }
    return true;
  };
}
