import {createContext, use, useMemo, type PropsWithChildren} from 'react';
import {useTicks} from '@/core/clock';
import {useSharingContext} from '@/state/sharing/SharingContext';
import type {ChatMode, MessageId} from '@/state/chat/types';
import {isForeignChat} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext} from '@/state/workspace/NavigationContext';
import {useResponsive} from '@/ui/responsive';
import {useIsCompact} from '@/ui/useIsCompact';
import {ReadOnlyContext} from './bubble/ReadOnlyContext';

/** What somebody else is being answered: nothing says yet that it is whole. */
export interface UnendedAnswer {
  id: MessageId;
  /** There was more of it a moment ago. */
  isGrowing: boolean;
}

interface ConversationState {
  isMobile: boolean;
  isCompact: boolean;
  /** The chat belongs to the signed-in user. */
  isOwnChat: boolean;
  isAdmin: boolean;
  isFavoriteMode: boolean;
  /** The chat is about an inquirer. */
  isLinked: boolean;
  /** Messages are being picked for a share link, a picture or the favourites. */
  isSelecting: boolean;
  unended?: UnendedAnswer;
}

interface ConversationProps extends Pick<ConversationState, 'unended'> {
  mode?: ChatMode;
}

const ConversationContext = createContext<ConversationState | null>(null);

/** What tells the age of a message reads it, and is drawn again with every minute. */
export const TicksContext = createContext(0);

/**
 * Reads once what is the same for all messages. If each row of a long list followed these values by itself, every one
 * of them would make it slower to draw.
 */
export function Conversation({mode, unended, children}: PropsWithChildren<ConversationProps>) {
  const isMobile = useResponsive(screen => screen.isMobile);
  const isCompact = useIsCompact();
  const isOwnChat = !useNavigationContext(isForeignChat);
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const isFavoriteMode = useNavigationContext(workspace => workspace.isFavoriteMode);
  const isLinked = useNavigationContext(workspace => !!workspace.selectedConversation?.inquirer_id);
  const isChoosingFavorites = useNavigationContext(workspace => workspace.chatFavoriteMode);
  const isChoosingShared = useSharingContext(sharing => sharing.chatSharingMode);
  const isSelecting = isChoosingFavorites || isChoosingShared;

  const state = useMemo(
    () => ({isMobile, isCompact, isOwnChat, isAdmin, isFavoriteMode, isLinked, isSelecting, unended}),
    [isMobile, isCompact, isOwnChat, isAdmin, isFavoriteMode, isLinked, isSelecting, unended],
  );
  // Who picks an answer presses anywhere on it, and would choose, and pay for, what a question in it offers.
  const isReadOnly = !isOwnChat || isAdmin || isFavoriteMode || isSelecting || mode === 'sharing';
  return (
    <ConversationContext value={state}>
      <ReadOnlyContext value={isReadOnly}>
        <TicksContext value={useTicks()}>{children}</TicksContext>
      </ReadOnlyContext>
    </ConversationContext>
  );
}

export function useConversation(): ConversationState {
  const state = use(ConversationContext);
  if (!state) throw new Error('useConversation must be used within a Conversation');
  return state;
}
