import {useState} from 'react';
import {NAVIGATION_ROUTES} from '@/core/constants';
import {getRequiredEnvVar} from '@/core/env';
import {useToast} from '@/core/toast';
import {useSharingContext} from '@/sharing/SharingContext';
import {useNavigationContext} from '@/workspace/NavigationProvider';
import {useChatContext} from '../ChatProvider';
import type {ChatMessage} from '../types';

const NAME_LENGTH = 20;

/** A share is named after the message that was picked last, else after its chat. */
export function nameShare(
  messages: readonly ChatMessage[],
  selected: readonly number[],
  chatName = '',
): string {
  const text = messages.find(({id}) => Number(id) === selected.at(-1))?.message?.trim();
  if (!text) return chatName;
  const characters = Array.from(text);
  return characters.length > NAME_LENGTH ? `${characters.slice(0, NAME_LENGTH).join('')}...` : text;
}

const shareAddress = (hash: string) =>
  `https://${getRequiredEnvVar('EXPO_PUBLIC_DOMAIN')}${NAVIGATION_ROUTES.SHARING}?sharing_hash=${hash}`;

/** Publishes the picked messages. The link is undefined while no dialog is open, and empty until it is made. */
export function useShareLink() {
  const {showError} = useToast();
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const chatName = useNavigationContext(workspace => workspace.selectedConversation?.name);
  const selected = useNavigationContext(workspace => workspace.selectedMessages);
  const setGlobalLoading = useNavigationContext(workspace => workspace.setGlobalLoading);
  const getMessages = useChatContext(chat => chat.getMessagesFromMemory);
  const createSharing = useSharingContext(sharing => sharing.createSharing);
  const setChatSharingMode = useSharingContext(sharing => sharing.setChatSharingMode);
  const [link, setLink] = useState<string>();

  async function createLink(): Promise<void> {
    setGlobalLoading(true);
    setLink('');
    try {
      const created = await createSharing(
        nameShare(getMessages(chatId), selected, chatName),
        selected,
        Number(chatId),
      );
      setLink(created ? shareAddress(created.group.meta.hash) : undefined);
      if (!created) showError('创建分享链接失败');
      setChatSharingMode(false);
    } catch (error) {
      console.error('Error creating sharing:', error);
      setLink(undefined);
    } finally {
      setGlobalLoading(false);
    }
  }

  return {link, createLink, closeLink: () => setLink(undefined)};
}
