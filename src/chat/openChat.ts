import type {NavigationContext} from '@/state/workspace/NavigationContext';
import type {Conversation} from '@/state/workspace/types';

/** The list of chats is read anew while an answer runs; the selected record stays as it was opened. */
export const openChatOf = ({conversations, selectedConversation}: NavigationContext): Conversation | null =>
  conversations.find(({id}) => id === selectedConversation?.id) ?? selectedConversation;

export function chatCardIdOf(workspace: NavigationContext): number | undefined {
  const id = Number(openChatOf(workspace)?.chat_card_id);
  return Number.isFinite(id) && id > 0 ? id : undefined;
}
