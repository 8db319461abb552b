import {LinearGradient} from 'expo-linear-gradient';
import {useCallback, useDeferredValue, useLayoutEffect, useRef, type PropsWithChildren} from 'react';
import {FlatList, KeyboardAvoidingView, StyleSheet, View} from 'react-native';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {LoadingComponent} from '@/ui/LoadingComponent';
import {ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import type {MobileNavigation} from '@/navigation/navigate';
import {isForeignChat} from '@/state/workspace/isForeignChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {ChatInput} from './ChatInput';
import {useChatContext} from '@/state/chat/ChatProvider';
import {isCreatedChat} from '@/state/chat/messageRecords';
import type {ChatMessage} from '@/state/chat/types';
import {AdministratorPanel} from './window/AdministratorPanel';
import {ChatMessagesList} from './window/ChatMessagesList';
import {findPairMessageId} from './window/messagePairs';
import {PhoneEmptyState} from './window/PhoneEmptyState';
import {ReportSheet} from './window/ReportSheet';
import {MessageSharing} from './window/MessageSharing';
import {useHasOpenQuestion, useIsEmptyChat} from '@/state/chat/useChatMessages';
import {useComposerIntents} from './window/useComposerIntents';
import {useLoadMessages} from './window/useLoadMessages';
import {useQuotedCompanies} from './window/useQuotedCompanies';

export interface ChatWindowProps {
  /** The composer counts as busy. */
  isSending: boolean;
  /** Messages are loaded only for somebody who is signed in. */
  isAuthed: boolean;
  isMobile: boolean;
  isVerySmallScreen: boolean;
  scrollEnabled?: boolean;
  /** Leads the messages and the report to the phone's other screens. */
  mobileNavigation?: MobileNavigation | null;
}

/** Shows the chat that is selected in the workspace: its messages, or a greeting, and the composer over them. */
export function ChatWindow({
  isSending,
  isAuthed,
  isMobile,
  isVerySmallScreen,
  scrollEnabled = true,
  mobileNavigation = null,
}: ChatWindowProps) {
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const setMessages = useChatContext(chat => chat.setMessages);
  const getMessages = useChatContext(chat => chat.getMessagesFromMemory);
  const isSelecting = useIsSelecting();
  const listRef = useRef<FlatList<ChatMessage>>(null);

  useForgetLastChat(chatId);
  useComposerIntents();
  useQuotedCompanies(chatId, mobileNavigation);
  const isLoading = useLoadMessages(chatId, isAuthed);
  const isEmpty = useIsEmptyChat(chatId);
  const hasResume = useHasOpenQuestion(chatId);

  const handleSetMessages = useCallback(
    (update: (messages: ChatMessage[]) => ChatMessage[]) => setMessages(chatId, update),
    [chatId, setMessages],
  );
  const handleFindPair = useCallback(
    (messageId: string) => findPairMessageId(getMessages(chatId), messageId),
    [chatId, getMessages],
  );

  return (
    // Where the system shrinks the window for the keyboard, there is nothing left to avoid.
    <KeyboardAvoidingView behavior="padding" style={styles.window}>
      <View style={styles.messages}>
        {isEmpty ? (
          <PhoneEmptyState key={chatId} />
        ) : (
          <ChatMessagesList
            key={chatId}
            chatId={chatId}
            listRef={listRef}
            scrollEnabled={scrollEnabled}
            isVerySmallScreen={isVerySmallScreen}
            onSetMessages={handleSetMessages}
            onFindPairMessageIds={handleFindPair}
            mobileNavigation={mobileNavigation}
          />
        )}
        <ComposerPlace isHidden={isSelecting}>
          <ChatInput
            isSending={isSending}
            onSetMessages={handleSetMessages}
            isMobile={isMobile}
            isVerySmallScreen={isVerySmallScreen}
            scrollViewRef={listRef}
            hasResume={hasResume}
          />
        </ComposerPlace>
      </View>
      <MessageSharing isSelecting={isSelecting} />
      <ReportSheet key={`report-${chatId}`} chatId={chatId} mobileNavigation={mobileNavigation} />
      {isLoading && (
        <View style={styles.loading}>
          <LoadingComponent isModal={false} displayText="加载消息中..." backgroundColor="#ffffff" />
        </View>
      )}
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

/** Nothing of the chat that was open before may reach into this one. */
function useForgetLastChat(chatId: number): void {
  const setMessages = useChatContext(chat => chat.setMessages);
  const setInputFocused = useChatContext(chat => chat.setInputFocused);
  const setReportPreviewVisable = useChatContext(chat => chat.setReportPreviewVisable);
  const setReportPreviewMid = useChatContext(chat => chat.setReportPreviewMid);
  const setChatFavoriteMode = useNavigationContext(workspace => workspace.setChatFavoriteMode);
  const setSelectedMessages = useNavigationContext(workspace => workspace.setSelectedMessages);

  // Before the paint, so that no frame shows what was asked in the last new chat.
  useLayoutEffect(() => {
    if (!isCreatedChat(chatId)) setMessages(chatId, []);
    setInputFocused(false);
    setReportPreviewVisable(false);
    setReportPreviewMid(null);
    setChatFavoriteMode(false);
    setSelectedMessages([]);
  }, [
    chatId,
    setChatFavoriteMode,
    setInputFocused,
    setMessages,
    setReportPreviewMid,
    setReportPreviewVisable,
    setSelectedMessages,
  ]);
}

/** Where the composer floats over the messages. Somebody else's chat can only be read. */
function ComposerPlace({isHidden, children}: PropsWithChildren<{isHidden: boolean}>) {
  const {bottom} = useInsets();
  // The messages come first, the composer right behind them.
  const isReady = useDeferredValue(true, false);
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const isForeign = useNavigationContext(isForeignChat);
  if (!isReady || (!isAdmin && (isHidden || isForeign))) return null;
  return (
    <View style={[styles.composer, {paddingBottom: Math.max(bottom, ms(12))}]}>
      <LinearGradient
        colors={['rgba(249, 250, 251, 0)', '#f9fafb']}
        locations={[0, 0.4]}
        style={styles.fade}
      />
      {isAdmin && <AdministratorPanel />}
      {/* Kept while an administrator reads: it carries the answer on. */}
      <View style={isAdmin && styles.hidden}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  window: {flex: 1, backgroundColor: '#f9fafb'},
  messages: {flex: 1},
  composer: {position: 'absolute', left: 0, right: 0, bottom: 0, zIndex: 20, pointerEvents: 'box-none'},
  fade: {position: 'absolute', left: 0, right: 0, top: -12, bottom: 0, pointerEvents: 'none'},
  hidden: {display: 'none'},
  loading: {...StyleSheet.absoluteFill, zIndex: 30},
});
