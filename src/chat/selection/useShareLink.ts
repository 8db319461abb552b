import {useRef, useState} from 'react';
import {firstWords} from '@/sharing/firstWords';
import {shareAddress} from '@/state/sharing/shareAddress';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useChatContext} from '@/state/chat/ChatProvider';
import type {ChatMessage} from '@/state/chat/types';
import {openChatOf} from '../openChat';

const NAME_LENGTH = 20;

/** A share is named after the first words of the message that was picked last, else after its chat. */
export function nameShare(
  messages: readonly ChatMessage[],
  selected: readonly number[],
  chatName = '',
): string {
  const text = firstWords(messages.find(({id}) => Number(id) === selected.at(-1)) ?? {});
  if (!text) return chatName;
  const characters = Array.from(text);
  return characters.length > NAME_LENGTH ? `${characters.slice(0, NAME_LENGTH).join('')}...` : text;
}

/** What the server knows: a question on its way has only a number of its own. */
export function confirmedIds(messages: readonly ChatMessage[], selected: readonly number[]): number[] {
  const ids = new Set(messages.filter(({waiting}) => !waiting).map(({id}) => Number(id)));
  return selected.filter(id => ids.has(id));
}

/**
 * Publishes the picked messages. The link is undefined while no dialog is open, and empty until it is made;
 * `messages` are those that it leads to.
 */
export function useShareLink() {
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const chatName = useNavigationContext(workspace => openChatOf(workspace)?.name);
  const selected = useNavigationContext(workspace => workspace.selectedMessages);
  const getMessages = useChatContext(chat => chat.getMessagesFromMemory);
  const createSharing = useSharingContext(sharing => sharing.createSharing);
  const setChatSharingMode = useSharingContext(sharing => sharing.setChatSharingMode);
  const [link, setLink] = useState<string>();
  const [outgoing, setOutgoing] = useState<readonly ChatMessage[]>([]);
  const requests = useRef(0);

  async function createLink(): Promise<void> {
    const request = ++requests.current;
    setLink('');
    try {
      const messages = getMessages(chatId);
      const ids = confirmedIds(messages, selected);
      setOutgoing(messages.filter(({id}) => ids.includes(Number(id))));
      const created = await createSharing(nameShare(messages, selected, chatName), ids, Number(chatId));
      // Its dialog was closed, and waits for another link by now.
      if (request !== requests.current) return;
      // Who has closed the dialog meanwhile does not get it again.
      setLink(waiting => (created && waiting === '' ? shareAddress(created.group.meta.hash) : undefined));
      // What was picked stays for another try.
      if (created) setChatSharingMode(false);
    } catch (error) {
      console.error('Error creating sharing:', error);
      setLink(undefined);
    }
  }

  return {link, messages: outgoing, createLink, closeLink: () => setLink(undefined)};
}
