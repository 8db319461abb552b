import {memo, useCallback, useRef, useState, type RefObject} from 'react';
import {FlatList, StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent} from 'react-native';
import {useReadingPlace} from '@/device/readingPlace';
import {ChatMessageBubble} from '@/messages/ChatMessageBubble';
import type {ChatMessageBubbleProps} from '@/messages/bubble/props';
import {ms} from '@/ui/tokens';
import type {ChatId, ChatMessage, MessageListRef} from '@/state/chat/types';
import {useLiveMessage, useMessageOrder} from '@/state/chat/useChatMessages';

/** Within this distance of the newest message the list keeps to it. */
const END_DISTANCE = 48;

type RowProps = Pick<
  ChatMessageBubbleProps,
  'isVerySmallScreen' | 'onSetMessages' | 'onFindPairMessageIds' | 'mobileNavigation'
>;

export interface ChatMessagesListProps extends RowProps {
  chatId: ChatId;
  scrollEnabled?: boolean;
  listRef: RefObject<FlatList<ChatMessage> | null>;
}

/** The open chat, its newest message at the bottom. Give it the chat's id as its key. */
export const ChatMessagesList = memo(function ChatMessagesList({
  chatId,
  scrollEnabled = true,
  listRef,
  ...row
}: ChatMessagesListProps) {
  const messages = useMessageOrder(chatId);
  const [isAtBottom, setIsAtBottom] = useState(true);
  const {isVerySmallScreen, onSetMessages, onFindPairMessageIds, mobileNavigation} = row;

  // What stands above a growing answer stays where it is; only who reads its end goes along.
  const keeping = useReadingPlace(listRef, !isAtBottom);

  const offset = useRef(0);
  const handleScroll = useCallback(({nativeEvent}: NativeSyntheticEvent<NativeScrollEvent>) => {
    offset.current = nativeEvent.contentOffset.y;
    setIsAtBottom(offset.current <= END_DISTANCE);
  }, []);
  // A growing answer asks for its end again and again; at the very end there is nowhere to go.
  const newestEnd: MessageListRef = useRef({
    scrollToOffset: target => {
      if (offset.current > 0) listRef.current?.scrollToOffset(target);
    },
  });

  const renderRow = useCallback(
    ({item, index}: {item: ChatMessage; index: number}) => (
      <MessageRow
        chatId={chatId}
        message={item}
        messageIndex={index}
        messageList={messages}
        isAtBottom={index === 0 && isAtBottom}
        scrollViewRef={newestEnd}
        isVerySmallScreen={isVerySmallScreen}
        onSetMessages={onSetMessages}
        onFindPairMessageIds={onFindPairMessageIds}
        mobileNavigation={mobileNavigation}
      />
    ),
    [chatId, messages, isAtBottom, isVerySmallScreen, onSetMessages, onFindPairMessageIds, mobileNavigation],
  );

  return (
    <FlatList
      ref={listRef}
      inverted
      data={messages}
      keyExtractor={keyOf}
      renderItem={renderRow}
      onScroll={handleScroll}
      scrollEventThrottle={16}
      scrollEnabled={scrollEnabled}
      {...keeping}
      // The newest message is what is looked for; the others follow with the next frames.
      initialNumToRender={3}
      maxToRenderPerBatch={6}
      updateCellsBatchingPeriod={60}
      windowSize={7}
      removeClippedSubviews
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      style={styles.list}
      contentContainerStyle={styles.content}
    />
  );
});

const keyOf = ({chat_id, id}: ChatMessage, index: number) => `${chat_id ?? ''}-${id || index}`;

type MessageRowProps = RowProps &
  Required<
    Pick<ChatMessageBubbleProps, 'message' | 'messageIndex' | 'messageList' | 'isAtBottom' | 'scrollViewRef'>
  > & {
    chatId: ChatId;
  };

const MessageRow = memo(function MessageRow({chatId, message, ...bubble}: MessageRowProps) {
  const liveMessage = useLiveMessage(chatId, message, bubble.messageIndex);
  return (
    <View style={styles.row}>
      <ChatMessageBubble
        {...bubble}
        message={liveMessage}
        conversationId={chatId}
        isLast={bubble.messageIndex === 0}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  list: {flex: 1},
  // The list stands on its head: its top is below the newest message, where the composer floats.
  content: {flexGrow: 1, justifyContent: 'flex-end', paddingTop: ms(220) - 16, paddingBottom: 16},
  row: {paddingHorizontal: 16, paddingBottom: 16},
});
