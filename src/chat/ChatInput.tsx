import {useCallback, useDeferredValue, useEffect, useMemo, useRef, useState} from 'react';
import {Pressable, StyleSheet, View, type TextInputInstance, type TextInputKeyPressEvent} from 'react-native';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useToast} from '@/core/toast';
import {goOnWriting} from '@/device/input/goOnWriting';
import {CompanyBasicQuoteChips} from '@/messages/CompanyBasicQuoteChips';
import {createLastInFront} from '@/navigation/lastInFront';
import {useChatContext} from '@/state/chat/ChatProvider';
import {
  addToComposer,
  changeComposerDraft,
  clearComposer,
  useComposerDraft,
  useWritingWish,
} from '@/state/chat/composerDrafts';
import {UPLOAD_FAILED_TEXT} from '@/state/chat/imageUploads';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {findOpenRequest} from '@/state/chat/messages/useChatMessages';
import type {ChatMessage, ComposerQuote, MessageListRef, Question} from '@/state/chat/types';
import {useIsGenerating, useStreamState} from '@/state/chat/useStreamState';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useResponsive} from '@/ui/responsive';
import {font, ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {AttachPopover, AttachToggle, SendButton} from './composer/ActionButton';
import {AttachmentMenu, type ImageSource} from './composer/AttachmentMenu';
import {AutoPolicyChips} from './composer/AutoPolicyChips';
import {ComposerImages} from './composer/ComposerImages';
import {ComposerTextInput} from './composer/ComposerTextInput';
import {isSendKey} from './composer/isSendKey';
import {QuickActions} from './composer/QuickActions';
import {ThinkingBounceText} from './composer/ThinkingBounceText';
import {MAX_CHAT_IMAGES} from './composer/chatImages';
import {useActivePolicies} from './composer/useActivePolicies';
import {TOO_MANY_IMAGES_TEXT, useComposerImages} from './composer/useComposerImages';
import {useComposerSend} from './composer/useComposerSend';
import {useComposerStreams} from './composer/useComposerStreams';
import {usePrebuiltPrompts} from './composer/usePrebuiltPrompts';
import {useSentEcho} from './composer/useSentEcho';

type ChatInputProps = {
  /** The window itself is sending: the composer counts as busy. */
  isSending: boolean;
  /** Nobody knows yet what has been said in the chat. */
  isLoading?: boolean;
  /** Changes the shown messages, and with them those of the selected chat in the chat store. */
  onSetMessages: (update: (messages: ChatMessage[]) => ChatMessage[]) => void;
  /** The phone layout: attachments are a row of tiles, and the list shows its newest message on focus. */
  isMobile: boolean;
  /** Accepted for the window's sake; the composer looks the same either way. */
  isVerySmallScreen?: boolean;
  scrollViewRef: MessageListRef;
  /** The assistant waits for the answer to a question of its own, which has to be given in the list. */
  hasResume: boolean;
  /** Brings that question into view. */
  showOpenQuestion?: () => void;
  quickActionButtonPosition?: 'left' | 'center';
};

const useFrontComposer = createLastInFront();

const PHONE_SOURCES: ImageSource[] = ['camera', 'gallery'];
const BROWSER_SOURCES: ImageSource[] = ['gallery'];

/** Nobody sees the button change and presses it sooner. */
const REACTION_MS = 300;

const openCompany = ({id, display_name}: ComposerQuote) =>
  emitCrossPlatformEvent('chat:companyBasicDetailOpen', {companyId: id, title: display_name});

/** Where questions are written, with their images and quoted companies, and sent. */
export function ChatInput({
  isSending,
  isLoading = false,
  onSetMessages,
  isMobile,
  scrollViewRef,
  hasResume,
  showOpenQuestion,
  quickActionButtonPosition = 'left',
}: ChatInputProps) {
  const {Colors} = useThemeContext();
  const isMobileWeb = useResponsive(screen => screen.isMobileWeb);
  const isCompact = useIsCompact() || isMobile;
  const {showError, showWarning} = useToast();
  const userId = useAuthContext(auth => auth.authData?.userId);

  const selectedId = useNavigationContext(workspace => workspace.selectedConversationId);
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const getPreBuildPrompt = useNavigationContext(workspace => workspace.getPreBuildPrompt);
  const hasInquirer = useNavigationContext(workspace => Boolean(workspace.selectedConversation?.inquirer_id));

  const setInputFocused = useChatContext(chat => chat.setInputFocused);
  const stopChatGeneration = useChatContext(chat => chat.stopChatGeneration);
  const getMessages = useChatContext(chat => chat.getMessagesFromMemory);
  const isGenerating = useIsGenerating(selectedId);
  const isInterrupted = useStreamState(selectedId, state => state.isInterrupted);

  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const {text, quotes, images, added} = useComposerDraft(selectedId);
  const {handleSelectImage, retryImageUpload, removeImage} = useComposerImages(userId, selectedId);
  const startComposerStream = useComposerStreams(selectedId);
  const isInFront = useFrontComposer();
  const field = useRef<TextInputInstance>(null);
  // On a phone the keyboard would cover what he has yet to read.
  useWritingWish(selectedId, () => !isCompact && goOnWriting(field.current));
  const {sendQuestion, isCreating} = useComposerSend({onSetMessages, startComposerStream});
  const {noteSent, withoutEcho} = useSentEcho();

  const isUploading = images.some(image => image.uploadStatus === 'uploading');
  const isBusy = isSending || isGenerating;
  // The last words of an answer show first. The chips that come back with its end are built behind them.
  const isThinkingShown = useDeferredValue(isGenerating) || isGenerating;
  const isReady = text.trim() !== '' && !isBusy && !isUploading && !isCreating;
  const canSend = isReady && !hasResume;

  /** Sends this question and leaves the composer as it is: what stands there is the next one. */
  const send = (question: Question) => {
    if (isAdmin || isCreating) return;
    void sendQuestion(question);
    scrollViewRef.current?.scrollToNewest({atOnce: true});
  };

  const sendDraft = () => {
    if (isAdmin || isCreating) return;
    if (images.some(image => image.uploadStatus === 'failed')) return showError(UPLOAD_FAILED_TEXT);
    // An unsent question comes back with its images, which join those that are here already.
    if (images.length > MAX_CHAT_IMAGES) return showError(TOO_MANY_IMAGES_TEXT);
    noteSent(text);
    clearComposer(selectedId);
    const files = images.map(({key, mime_type}) => ({key, mime_type}));
    send({text: text.trim(), quotes, files, added});
  };

  const askForAnswer = () => {
    showWarning('请先回答助手的问题');
    showOpenQuestion?.();
  };

  const endedAt = useRef(-Infinity);
  useEffect(() => (isBusy ? () => void (endedAt.current = performance.now()) : undefined), [isBusy]);
  /** Meant for 停止生成, whose answer has just ended. It would send a half-written question, or open the menu. */
  const isLateStop = () => performance.now() - endedAt.current < REACTION_MS;
  const showMenu = (isOpen: boolean) => isLateStop() || setIsMenuOpen(isOpen);

  const handlePress = () => {
    if (isLateStop()) return;
    if (canSend) sendDraft();
    else if (isReady) askForAnswer();
    else if (isBusy && isCreatedChat(selectedId)) void stopChatGeneration(selectedId);
  };

  const handleKeyPress = (event: TextInputKeyPressEvent) => {
    if (!isSendKey(event) || !isReady) return;
    event.preventDefault();
    if (canSend) sendDraft();
    else askForAnswer();
  };

  const sendPrompt = (text: string) => {
    if (!hasResume || isAdmin) return send({text, quotes: [], files: []});
    // A question that passed the assistant's own would leave that open, and the composer closed. This very one is asked.
    if (findOpenRequest(getMessages(selectedId)) !== text) addToComposer(selectedId, {text});
    askForAnswer();
  };
  usePrebuiltPrompts(sendPrompt, isInFront, isLoading);

  const showNewest = () => scrollViewRef.current?.scrollToNewest();

  const fillIn = useCallback(
    (label: string) =>
      addToComposer(selectedId, {text: getPreBuildPrompt(label, hasInquirer ? 'ali' : 'chat')}),
    [getPreBuildPrompt, hasInquirer, selectedId],
  );
  const removeQuote = useCallback(
    (_quote: ComposerQuote, index: number) =>
      changeComposerDraft(selectedId, draft => ({
        quotes: draft.quotes.filter((_, position) => position !== index),
      })),
    [selectedId],
  );

  const policies = useActivePolicies();
  // Each of the line's characters moves by itself: it is drawn again only for another colour.
  const thinkingStyle = useMemo(() => [styles.thinking, {color: Colors.TEXT_2}], [Colors]);

  const action =
    text.trim() !== '' || isBusy ? (
      <SendButton canSend={isReady} isBusy={isBusy} onPress={handlePress} />
    ) : isCompact ? (
      <AttachToggle isOpen={isMenuOpen} onPress={() => showMenu(!isMenuOpen)} />
    ) : (
      <AttachPopover
        isOpen={isMenuOpen}
        onOpenChange={showMenu}
        onSelect={() => void handleSelectImage('gallery')}
      />
    );

  return (
    <View style={styles.composer}>
      {isThinkingShown ? (
        <ThinkingBounceText
          // The line keeps its room while nobody knows what the assistant does.
          text={isInterrupted ? '' : 'Tessaly正在思考...'}
          textStyle={thinkingStyle}
          containerStyle={styles.thinkingLine}
        />
      ) : (
        <QuickActions isCentered={quickActionButtonPosition !== 'left'} onPress={fillIn} />
      )}
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={showNewest}
        style={[styles.card, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}
      >
        <CompanyBasicQuoteChips
          quotes={quotes}
          variant="composer"
          onRemove={removeQuote}
          onQuotePress={openCompany}
        />
        <ComposerImages
          images={images}
          needsText={text.trim() === ''}
          onRemove={removeImage}
          onRetry={retryImageUpload}
        />
        <View style={styles.inputRow}>
          <ComposerTextInput
            ref={field}
            text={text}
            onChangeText={next => changeComposerDraft(selectedId, () => ({text: withoutEcho(next)}))}
            onKeyPress={handleKeyPress}
            onFocus={() => {
              setInputFocused(true);
              if (isCompact) showNewest();
            }}
            onBlur={() => setInputFocused(false)}
          />
          {policies.length === 0 && action}
        </View>
        {policies.length > 0 && (
          <View style={styles.policyRow}>
            <AutoPolicyChips policies={policies} />
            {action}
          </View>
        )}
        {isCompact && isMenuOpen && (
          <AttachmentMenu
            sources={isMobileWeb ? BROWSER_SOURCES : PHONE_SOURCES}
            onSelect={source => void handleSelectImage(source)}
          />
        )}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  composer: {width: '100%', gap: ms(4), pointerEvents: 'box-none'},
  thinkingLine: {minHeight: 44, alignSelf: 'flex-start', alignItems: 'center', paddingHorizontal: ms(20)},
  thinking: {fontSize: font.sm, lineHeight: ms(20)},
  card: {
    gap: ms(8),
    marginHorizontal: ms(12),
    paddingVertical: ms(8),
    paddingLeft: ms(16),
    paddingRight: ms(10),
    borderWidth: 1,
    borderRadius: ms(24),
    cursor: 'auto',
    boxShadow: '0 4px 20px rgba(15, 17, 21, 0.06)',
  },
  inputRow: {flexDirection: 'row', alignItems: 'flex-end', gap: ms(8)},
  policyRow: {flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: ms(8)},
});
