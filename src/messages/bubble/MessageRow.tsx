import {useDeferredValue, type ReactNode} from 'react';
import {StyleSheet, View, type LayoutChangeEvent} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {plainSurface, plainView} from '@/device/views/Plain';
import {MessageActions} from '../actions/MessageActions';
import {useRetry} from '../actions/useRetry';
import {useConversation} from '../Conversation';
import {InterruptedNote} from '../InterruptedNote';
import {ThinkingPanel} from '../ThinkingPanel';
import {FollowNewest} from './FollowNewest';
import {LinkButton} from './LinkButton';
import {MessageBody} from './MessageBody';
import {MessageBoundary} from './MessageBoundary';
import {MessageImages} from './MessageImages';
import {BareText, BuyerNote, FailureNote, Notice, StoppedNote} from './MessageNotes';
import {pairOf} from './partner';
import type {ChatMessageBubbleProps} from './props';
import {SelectionBox} from './SelectionBox';
import {TimeRow} from './TimeRow';
import {useSelection} from './useSelection';

export function MessageRow(props: ChatMessageBubbleProps) {
  const {message, isAtBottom = false, exportMode = false, onLayout} = props;
  const {Colors} = useThemeContext();
  const {isSelecting} = useConversation();
  const pair = pairOf(props);
  const {isSelected, toggle} = useSelection(pair);

  const isQuestion = message.type === 'USER';
  const column = plainView(
    {style: isQuestion ? styles.columnAtRight : styles.columnAtLeft},
    message.isGenerating && isAtBottom && <FollowNewest message={message} listRef={props.scrollViewRef} />,
    <MessageBoundary message={message} fallback={<Notice text="这条消息无法显示" />}>
      <MessageItems {...props} pair={pair} onSelect={isSelecting ? toggle : undefined} />
    </MessageBoundary>,
  );
  // Without a listener no row is measured: a growing answer would be, with every piece.
  const tellLayout =
    onLayout &&
    (({nativeEvent: {layout}}: LayoutChangeEvent) => onLayout({y: layout.y, height: layout.height}));

  // A view of its own on the phone too, so that a picture can be taken of it.
  if (exportMode) {
    return (
      <View collapsable={false} style={styles.frame} onLayout={tellLayout}>
        {column}
      </View>
    );
  }
  const row = plainSurface(
    {
      choice: isSelecting
        ? {label: `选择消息 ${message.message?.slice(0, 40) ?? ''}`, isChecked: isSelected}
        : undefined,
      // Who clicks while reading picks nothing.
      onPress: () => isSelecting && toggle(),
      style: isSelecting ? [styles.surface, {backgroundColor: Colors.BG_HOVER}] : styles.surface,
    },
    isSelecting && (
      <View style={isQuestion ? styles.boxInMiddle : styles.boxAtBottom}>
        <SelectionBox isSelected={isSelected} />
      </View>
    ),
    column,
  );
  return tellLayout ? <View onLayout={tellLayout}>{row}</View> : row;
}

interface MessageItemsProps extends ChatMessageBubbleProps {
  pair: number[];
  /** Picks the message or drops it; undefined while nothing is being picked. */
  onSelect: (() => void) | undefined;
}

/** What a message shows, from the top down. */
function MessageItems({
  message,
  source,
  conversationId,
  isVerySmallScreen,
  onSetMessages,
  onFindPairMessageIds,
  handleLinkInquirer,
  mobileNavigation,
  mode,
  exportMode = false,
  pair,
  onSelect,
}: MessageItemsProps): ReactNode {
  const {isFavoriteMode, isOwnChat, isLinked, unended} = useConversation();
  const chatId = message.chat_id ?? Number(conversationId ?? 0);
  const handleRetry = useRetry(message, onSetMessages);
  const {type, status, files, quotes} = message;
  const othersAnswer = unended?.id === message.id ? unended : undefined;
  // Between the user's answer to a question and what comes of it, an answer only thinks.
  const isOpen =
    type === 'SYSTEM' && Boolean(message.isGenerating || message.thinking || othersAnswer?.isGrowing);
  // An answer's last words show first. What its end brings, buttons and diagrams, is built behind them in slices.
  const wasOpen = useDeferredValue(isOpen);
  const isWriting = isOpen || wasOpen;
  // After a silence the text can be copied and shared. That it is whole takes more to say.
  const hasEnded = !isWriting && !othersAnswer;

  if (type === 'NOTIFICATION') return <Notice text={message.message} />;

  const isQuestion = type === 'USER';
  const isFailed = type === 'ERROR' || type === 'VIOLATION';
  const hasSteps = !isFailed && (!!status || !!message.thinking || type === 'CANCELLED');
  const hasBody = !!message.message || !!message.interrupts?.length || !!message.actions?.length;
  const hasActions =
    !exportMode &&
    !onSelect &&
    !isFavoriteMode &&
    !isWriting &&
    (!!status || !!message.message || !!message.interrupts?.length || type === 'CANCELLED');

  return (
    <>
      {(hasBody || !!status || message.thinking || !!files?.length) && (
        <TimeRow createdAt={message.created_at} hasAvatar={isQuestion && !isOwnChat && mode !== 'sharing'} />
      )}
      <MessageBoundary message={message} fallback={<BareText text={message.message} />}>
        {hasSteps && (
          <ThinkingPanel
            message={message}
            conversationId={conversationId}
            isVerySmallScreen={isVerySmallScreen}
            isWriting={isWriting}
            // A stranger came for the answer, and his host may have folded them away.
            startsFolded={mode === 'sharing'}
          />
        )}
        {!!files?.length && <MessageImages files={files} canOpen={!exportMode} />}
        {(hasBody || (isQuestion && !!quotes?.length)) && (
          <MessageBody
            message={message}
            source={source}
            chatId={chatId}
            isVerySmallScreen={isVerySmallScreen}
            isWriting={isWriting}
            hasEnded={hasEnded}
            mobileNavigation={mobileNavigation}
            mode={mode}
            onRetry={handleRetry}
            onSelect={onSelect}
          />
        )}
      </MessageBoundary>
      {!exportMode && <BuyerNote message={message} />}
      {isWriting && <InterruptedNote chatId={chatId} />}
      {message.bind_needed && !isLinked && handleLinkInquirer && <LinkButton onPress={handleLinkInquirer} />}
      {isFailed && <FailureNote type={type} />}
      {!exportMode && (
        <MessageActions
          message={message}
          mode={mode}
          onSetMessages={onSetMessages}
          onFindPairMessageIds={onFindPairMessageIds}
          isBarShown={hasActions}
          pair={pair}
          onRetry={handleRetry}
        />
      )}
      {type === 'CANCELLED' && <StoppedNote onRetry={handleRetry} />}
    </>
  );
}

const FRAME = {flexDirection: 'row', alignSelf: 'stretch', gap: 12, borderRadius: 12} as const;
const COLUMN = {flex: 1, gap: 12, minWidth: 0};

const styles = StyleSheet.create({
  frame: FRAME,
  // The highlight reaches a little beyond the message, which stays where it is.
  surface: {...FRAME, marginHorizontal: -8, marginVertical: -6, paddingHorizontal: 8, paddingVertical: 6},
  columnAtLeft: {...COLUMN, alignItems: 'flex-start'},
  columnAtRight: {...COLUMN, alignItems: 'flex-end'},
  boxInMiddle: {alignSelf: 'center'},
  boxAtBottom: {alignSelf: 'flex-end'},
});
