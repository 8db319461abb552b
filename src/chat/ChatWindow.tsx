import {useRef, useState, type ReactNode} from 'react';
import {KeyboardAvoidingView, StyleSheet, View, type GestureResponderHandlers} from 'react-native';
import type {MessageListHandle} from '@/device/messageList/MessageList.types';
import type {MobileNavigation} from '@/navigation/navigate';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {findOpenQuestion, useHasOpenQuestion, useIsEmptyChat} from '@/state/chat/messages/useChatMessages';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isViewingOtherMember} from '@/state/workspace/roles';
import type {Conversation} from '@/state/workspace/types';
import {EmptyState} from '@/ui/states/EmptyState';
import {LoadingCover} from '@/ui/states/LoadingCover';
import {OfflineLine} from '@/ui/states/OfflineLine';
import {palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {ChatInput} from './ChatInput';
import {InquirerChooser} from './inquirer/InquirerChooser';
import {useInquirerLink} from './inquirer/useInquirerLink';
import {ChatMessagesList} from './window/ChatMessagesList';
import {ComposerPlace} from './window/ComposerPlace';
import {MessageSharing} from './selection/MessageSharing';
import {roomBelow} from './window/measures';
import {ChooseChat} from './empty/ChooseChat';
import {PhoneEmptyState} from './empty/PhoneEmptyState';
import {ReportSheet} from './window/ReportSheet';
import {useComposerIntents} from './window/useComposerIntents';
import {useForgetLastChat} from './window/useForgetLastChat';
import {useQuotedCompanies} from './window/useQuotedCompanies';
import {useShownMessages} from './window/useShownMessages';
import {WideEmptyState} from './empty/WideEmptyState';
import {WideFrame} from './window/WideFrame';

interface ChatWindowProps {
  /** The composer counts as busy. */
  isSending: boolean;
  /** Messages are loaded only for somebody who is signed in. */
  isAuthed: boolean;
  /** Named in the wide header while the workspace has no chat selected. */
  selectedConvo?: Conversation | null;
  /** One column, without the header and the panels of a wide window. */
  isMobile: boolean;
  isVerySmallScreen: boolean;
  scrollEnabled?: boolean;
  /** Floats over the inquiry page, which drags it by its header. */
  inAliTm?: boolean;
  dragHandlers?: GestureResponderHandlers;
  /** Leads the messages and the report to the phone's other screens. */
  mobileNavigation?: MobileNavigation | null;
}

/** Shows the chat that is selected in the workspace: its messages, or a greeting, and the composer over them. */
export function ChatWindow({
  isSending,
  isAuthed,
  selectedConvo,
  isMobile,
  isVerySmallScreen,
  scrollEnabled = true,
  inAliTm = false,
  dragHandlers,
  mobileNavigation = null,
}: ChatWindowProps) {
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const hasPanels = !useIsCompact() && !isMobile;
  const link = useInquirerLink('reload');
  const isSelecting = useIsSelecting();
  const listRef = useRef<MessageListHandle>(null);
  const [spaceBelow, setSpaceBelow] = useState(() => roomBelow(0));

  useForgetLastChat(chatId);
  useComposerIntents();
  useQuotedCompanies(chatId, mobileNavigation, !hasPanels);
  const {source, identity, load} = useShownMessages(chatId, isAuthed);
  const isLoading = load.phase === 'unread';
  const isEmpty = useIsEmptyChat(source);
  const hasResume = useHasOpenQuestion(source);
  const hasFailed = isEmpty && load.phase === 'failed';
  const isUnderGreeting = isEmpty && !isMobile && !hasFailed;
  // Beside a colleague's chats there is none to begin, and for the platform's staff nowhere.
  const isBesideOthers = useNavigationContext(isViewingOtherMember) && hasPanels;
  const isStaff = useNavigationContext(workspace => workspace.isAdmin);
  const isLookingOn = (isBesideOthers || isStaff) && !inAliTm && !isCreatedChat(chatId);

  function showOpenQuestion() {
    const place = findOpenQuestion(source);
    // It stands at the end of its answer, which may be higher than the view.
    if (place === 0) listRef.current?.scrollToNewest();
    else listRef.current?.scrollToRow(place);
  }

  const emptyState = isMobile ? (
    isLookingOn ? (
      <ChooseChat navigation={mobileNavigation} />
    ) : (
      <PhoneEmptyState key={chatId} />
    )
  ) : (
    <WideEmptyState key={chatId} isUnderHeader={inAliTm} isLookingOn={isLookingOn} />
  );
  const column = (offers?: ReactNode) => (
    <>
      <View style={styles.messages}>
        {hasFailed ? (
          <EmptyState phase={load.phase} text="" onRetry={load.retry} />
        ) : isEmpty ? (
          // Under the cover nobody sees it.
          !isLoading && emptyState
        ) : (
          <ChatMessagesList
            key={identity}
            chatId={chatId}
            source={source}
            listRef={listRef}
            isWide={!isMobile}
            scrollEnabled={scrollEnabled}
            isSelecting={isSelecting}
            spaceBelow={spaceBelow}
            isVerySmallScreen={isVerySmallScreen}
            mobileNavigation={mobileNavigation}
            handleLinkInquirer={link.openLinkInquirerDialog}
          />
        )}
        {/* Under the composer, which may grow into their corner. */}
        {offers}
        <ComposerPlace
          isHidden={isSelecting || isLookingOn}
          isChatEmpty={isEmpty}
          isUnderGreeting={isUnderGreeting}
          onHeightChange={height => setSpaceBelow(roomBelow(height))}
        >
          {/* An answer may have stopped in the middle. In a wide window the list beside it says why. */}
          {!isEmpty && !hasPanels && <OfflineLine above="100%" />}
          <ChatInput
            isSending={isSending}
            isLoading={isLoading}
            onSetMessages={source.update}
            isMobile={isMobile}
            isVerySmallScreen={isVerySmallScreen}
            scrollViewRef={listRef}
            hasResume={hasResume}
            showOpenQuestion={showOpenQuestion}
            quickActionButtonPosition={isUnderGreeting ? 'center' : 'left'}
          />
        </ComposerPlace>
        <MessageSharing source={source} isSelecting={isSelecting} isWide={hasPanels} />
      </View>
      {isLoading && <LoadingCover text="加载消息中..." zIndex={30} />}
    </>
  );
  const shown = {chatId, source};

  return (
    // Where the system shrinks the window for the keyboard, there is nothing left to avoid.
    <KeyboardAvoidingView behavior="padding" style={styles.window}>
      {hasPanels ? (
        <WideFrame
          {...shown}
          identity={identity}
          selectedConvo={selectedConvo}
          isEmpty={isEmpty}
          isBusy={isLoading || isSelecting}
          isSending={isSending}
          inAliTm={inAliTm}
          dragHandlers={dragHandlers}
          link={link}
        >
          {column}
        </WideFrame>
      ) : (
        <>
          {column()}
          <ReportSheet key={identity} {...shown} mode="normal" mobileNavigation={mobileNavigation} />
        </>
      )}
      <InquirerChooser link={link} />
    </KeyboardAvoidingView>
  );
}

/** Messages are being picked, or a favourite is being read: nothing can be written meanwhile. */
function useIsSelecting(): boolean {
  const isSharing = useSharingContext(sharing => sharing.chatSharingMode);
  const isPickingFavorite = useNavigationContext(workspace => workspace.chatFavoriteMode);
  const isReadingFavorite = useNavigationContext(workspace => workspace.isFavoriteMode);
  return isSharing || isPickingFavorite || isReadingFavorite;
}

const styles = StyleSheet.create({
  window: {flex: 1, backgroundColor: palette.bg_2},
  messages: {flex: 1},
});
