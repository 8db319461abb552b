import {memo, useCallback, useState, type RefObject} from 'react';
import {Dimensions, StyleSheet} from 'react-native';
import {showToast} from '@/core/toast';
import {MessageList} from '@/device/messageList/MessageList';
import type {MessageListHandle} from '@/device/messageList/MessageList.types';
import {ChatMessageBubble} from '@/messages/ChatMessageBubble';
import type {ChatMessageBubbleProps} from '@/messages/bubble/props';
import {Conversation} from '@/messages/Conversation';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatId, ChatMessage} from '@/state/chat/types';
import {useLiveMessage, useMessageOrder} from '@/state/chat/messages/useChatMessages';
import {StatusLine} from '@/ui/states/StatusLine';
import {plainView} from '@/device/views/Plain';
import {COLUMN_WIDTH, HEADER_ROOM} from './measures';
import {useUnendedAnswer} from './useUnendedAnswer';
import {findPairMessageId} from '../selection/messagePairs';

const ROW_GAP = 16;

/** A message of a single line is about so high with its time and its buttons, and each further line adds its own. */
const [LEAST_HEIGHT, LINE_HEIGHT] = [120, 24];
const [LINE_LENGTH, WIDE_LINE_LENGTH] = [22, 60];

/** How many of the newest messages fill the room above the composer, judged by their texts. */
function countFirstRows(messages: readonly ChatMessage[], isWide: boolean, spaceBelow: number): number {
  let room = Dimensions.get('window').height - spaceBelow;
  let count = 0;
  while (room > 0 && count < messages.length) {
    const {length} = messages[count]!.message ?? '';
    room -= LEAST_HEIGHT + Math.floor(length / (isWide ? WIDE_LINE_LENGTH : LINE_LENGTH)) * LINE_HEIGHT;
    count++;
  }
  return count;
}

interface ChatMessagesListProps extends Pick<
  ChatMessageBubbleProps,
  'isVerySmallScreen' | 'mobileNavigation' | 'handleLinkInquirer' | 'mode'
> {
  chatId: ChatId;
  source: MessageSource;
  isWide: boolean;
  scrollEnabled?: boolean;
  /** Messages are being picked: a growing answer must not move them away from under the hand. */
  isSelecting?: boolean;
  spaceBelow: number;
  listRef: RefObject<MessageListHandle | null>;
}

/** The shown messages, the newest at the bottom. Give it a key of its own for each source. */
export const ChatMessagesList = memo(function ChatMessagesList({
  chatId,
  source,
  isWide,
  scrollEnabled,
  isSelecting = false,
  spaceBelow,
  listRef,
  isVerySmallScreen,
  mobileNavigation,
  handleLinkInquirer,
  mode,
}: ChatMessagesListProps) {
  const messages = useMessageOrder(source);
  const unended = useUnendedAnswer(source);
  const [firstRows] = useState(() => countFirstRows(messages, isWide, spaceBelow));
  const [isAtEnd, setIsAtEnd] = useState(true);
  const isAtBottom = isAtEnd && !isSelecting;
  const findPair = useCallback((messageId: string) => findPairMessageId(source.get(), messageId), [source]);

  const renderRow = useCallback(
    (message: ChatMessage, place: number) => (
      <LiveRow
        source={source}
        conversationId={chatId}
        message={message}
        messageIndex={place}
        messageList={messages}
        isLast={place === 0}
        isAtBottom={place === 0 && isAtBottom}
        scrollViewRef={listRef}
        isVerySmallScreen={isVerySmallScreen}
        onSetMessages={source.update}
        onFindPairMessageIds={findPair}
        handleLinkInquirer={handleLinkInquirer}
        mobileNavigation={mobileNavigation}
        mode={mode}
      />
    ),
    [
      source,
      chatId,
      messages,
      isAtBottom,
      listRef,
      isVerySmallScreen,
      findPair,
      handleLinkInquirer,
      mobileNavigation,
      mode,
    ],
  );

  const [isLoadingOlder, setIsLoadingOlder] = useState(false);
  const loadOlder = useCallback(async () => {
    const loading = source.loadOlder?.();
    if (!loading) return;
    setIsLoadingOlder(true);
    await loading.catch(() => showToast('加载消息失败', 'error'));
    setIsLoadingOlder(false);
  }, [source]);

  return (
    <Conversation mode={mode} unended={unended}>
      <MessageList
        ref={listRef}
        rows={messages}
        keyOf={keyOf}
        renderRow={renderRow}
        firstRows={firstRows}
        isWide={isWide}
        scrollEnabled={scrollEnabled}
        isHeld={isSelecting}
        spaceAbove={ROW_GAP + (isWide ? HEADER_ROOM : 0)}
        spaceBelow={spaceBelow - ROW_GAP}
        onAtEndChange={setIsAtEnd}
        onReachOldest={loadOlder}
        header={isLoadingOlder ? <StatusLine isBusy text="加载更早的消息..." style={styles.older} /> : null}
      />
    </Conversation>
  );
});

const keyOf = ({chat_id, id}: ChatMessage, place: number) => `${chat_id ?? ''}-${id || place}`;

type LiveRowProps = ChatMessageBubbleProps & {source: MessageSource; messageIndex: number};

/** Follows its own message, so that a growing answer draws nothing else again. */
const LiveRow = memo(function LiveRow({message, ...bubble}: LiveRowProps) {
  const liveMessage = useLiveMessage(bubble.source, message, bubble.messageIndex);
  return plainView({style: styles.row}, <ChatMessageBubble {...bubble} message={liveMessage} />);
});

const styles = StyleSheet.create({
  older: {height: 48},
  row: {
    marginHorizontal: 'auto',
    width: '100%',
    maxWidth: COLUMN_WIDTH,
    paddingHorizontal: 16,
    paddingBottom: ROW_GAP,
  },
});
