import {useState} from 'react';
import {NAVIGATION_ROUTES} from '@/core/constants';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {startConversation} from '@/state/workspace/chats/startConversation';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

// A report comes of a chat and an inquiry of a buyer: neither can be started by hand.
const startNothing = () => {};

/**
 * The route on which the caller was first shown, joined with what the workspace has selected there.
 * For code around the app.
 */
export function useAppNavigation() {
  const [currentRoute] = useState(useSimpleNavigation(router => router.getCurrentRoute));
  const session = useAuthContext(auth => auth.authData);
  const workspace = useNavigationContext();
  const isInquiries = currentRoute === NAVIGATION_ROUTES.ALI_TM;
  const selectedInChats = currentRoute === NAVIGATION_ROUTES.CHAT ? workspace.selectedChatItem : undefined;

  async function handleNewChat() {
    if (!session) return;
    const chat = await startConversation({user_id: session.userId}, session);
    if (!chat) return;
    await workspace.refreshConversations();
    workspace.setSelectedChatItem(chat.id);
    workspace.onConversationSelect(chat);
  }

  return {
    currentRoute,
    selectedSecondaryItem: isInquiries ? workspace.selectedAliItem : selectedInChats,
    handleNewChat,
    handleNewReport: startNothing,
    handleNewAliChat: startNothing,
    async refreshSecondaryNav() {
      if (isInquiries) await workspace.refreshAliInquirerList();
    },
    isLoading: workspace.isLoading,
    conversations: workspace.conversations,
    conversationLoading: workspace.conversationLoading,
    selectedConversation: workspace.selectedConversation,
    refreshConversations: workspace.refreshConversations,
    onConversationSelect: workspace.onConversationSelect,
    profileMenuItems: workspace.profileMenuItems,
    selectedProfileItem: workspace.selectedProfileItem,
    onProfileItemSelect: workspace.onProfileItemSelect,
  };
}
