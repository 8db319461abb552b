import {useMemo} from 'react';
import {isSameId} from '@/core/ids';
import type {OpenThing} from '@/navigation/place/places';
import {useOpenThing} from '@/navigation/place/useOpenThing';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {newChatPlaceholder} from '@/state/workspace/chats/conversations';
import {CHAT_DETAIL_VIEW, LIST_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';
import type {Conversation, MobileNavState} from '@/state/workspace/types';
import {useIsPageCompact} from '@/ui/layers/coveredPage';

interface OpenChat extends OpenThing {
  /** Absent for one that is yet to be started. */
  chat?: Conversation;
  /** Which of the narrow window's screens is in front. */
  view?: MobileNavState['currentView'];
  /** The favourites, and the one of them that is read. */
  favorites?: {groupId: number | null};
}

/** The chat page's place: the chat that is selected, and the narrow window's screen. */
export function useOpenChatAgain(): boolean {
  const store = useWorkspaceStore();
  const isCompact = useIsPageCompact();
  const currentView = useNavigationContext(workspace => workspace.mobileNavState.currentView);
  const selected = useNavigationContext(workspace => workspace.selectedConversation);
  const isFavoriteMode = useNavigationContext(workspace => workspace.isFavoriteMode);
  const groupId = useNavigationContext(workspace => workspace.selectedGroupId);
  const isCreating = useNavigationContext(workspace => workspace.creatingNewChat);

  const open = useMemo<OpenChat>(() => {
    const chat = selected && isCreatedChat(selected.id) ? selected : undefined;
    const view = isCompact ? currentView : undefined;
    if (view === 'list') return {key: 'list', isFirst: true, view};
    const favorites = isFavoriteMode ? {groupId} : undefined;
    const key = [view, chat?.id, favorites && `favorites ${groupId}`].filter(Boolean).join(' ');
    return {key, chat, view, favorites};
  }, [currentView, groupId, isCompact, isFavoriteMode, selected]);

  function show({chat, view: viewThen, favorites}: OpenChat) {
    const wasOnlyList = isCompact && !viewThen && !chat && !favorites;
    const view = wasOnlyList ? 'list' : viewThen;
    const workspace = store.getState();
    if (isCompact)
      store.setState({
        mobileNavState: view === 'list' ? LIST_VIEW : {...CHAT_DETAIL_VIEW, ...(view && {currentView: view})},
      });
    if (view === 'list') return;
    workspace.setIsFavoriteMode(favorites !== undefined);
    if (favorites) workspace.setSelectedGroupId(favorites.groupId);

    // The list may have a newer record, or not be there yet. A chat that has gone from it was asked for by nobody, but
    // favourites outlive theirs, and the platform's staff have the chats of one day.
    const listed = workspace.conversations.find(({id}) => isSameId(id, chat?.id));
    const isWhole = workspace.conversationsPhase === 'read' && !favorites && !workspace.isAdmin;
    workspace.onConversationSelect(listed ?? (isWhole || !chat ? newChatPlaceholder() : chat));
  }

  // A new chat gets its number with the first question, and a deleted one gives way to a new one.
  const isInPlaceOf = ({chat: before}: OpenChat) =>
    before
      ? !open.chat && !store.getState().conversations.some(({id}) => isSameId(id, before.id))
      : isCreating;
  return useOpenThing('chat', open, {show, isInPlaceOf});
}
