import {isSameId} from '@/core/ids';
import {useNavigationContext} from '../NavigationContext';
import type {Conversation} from '../types';
import {putContactsPolicy, type ContactsPolicy} from './conversationRequests';

/** Sets a chat's policy for the rest of the day, or without one takes it back. Yields whether the server did. */
export function useContactsPolicy() {
  const setConversations = useNavigationContext(workspace => workspace.setConversations);
  const setSelectedConversation = useNavigationContext(workspace => workspace.setSelectedConversation);

  return async (chatId: number, policy?: ContactsPolicy): Promise<boolean> => {
    const {data, error, status} = await putContactsPolicy(chatId, policy);
    if (error || status >= 400) return false;
    if (data?.data) {
      const {contacts_auto_approve_before = null, contacts_auto_reject_before = null} = data.data;
      const withPolicy = <Chat extends Conversation | null>(chat: Chat): Chat =>
        chat && isSameId(chat.id, chatId)
          ? {...chat, contacts_auto_approve_before, contacts_auto_reject_before}
          : chat;
      setSelectedConversation(withPolicy);
      setConversations(chats => chats.map(withPolicy));
    }
    return true;
  };
}
