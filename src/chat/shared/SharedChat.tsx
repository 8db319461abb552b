import {useEffect, useLayoutEffect, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useCrossPlatformEvent, type AppEvents} from '@/core/eventBus';
import type {MessageListHandle} from '@/device/messageList/MessageList.types';
import {BrandBar} from '@/sharing/BrandBar';
import {mergeServerDataWithMemory, NEW_CHAT} from '@/state/chat/messages/messageRecords';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';
import {lazyComponent} from '@/ui/lazyComponent';
import {palette} from '@/ui/tokens';
import {ChatMessagesList} from '../window/ChatMessagesList';

/** After the messages have had the line to themselves. */
const PRELOAD_DELAY_MS = 2000;

const SharedReports = lazyComponent(async () => (await import('./SharedReports')).SharedReports, {
  Waiting: () => null,
});

interface SharedChatProps {
  messages: ChatMessage[];
  /** Brings them anew: an answer may have been shared while it was being written. */
  readAgain: () => unknown;
}

/** The messages of a shared chat, for whoever holds its link. Nothing can be written here. */
export function SharedChat({messages, readAgain}: SharedChatProps) {
  const [source] = useState(() => ({...createFixedSource(messages), readAgain}));
  useLayoutEffect(() => source.update(held => mergeServerDataWithMemory(messages, held)), [messages, source]);
  const listRef = useRef<MessageListHandle>(null);
  const [firstReport, setFirstReport] = useState<AppEvents['chat:reportPreviewOpen']>();
  useCrossPlatformEvent('chat:reportPreviewOpen', event => setFirstReport(first => first ?? event));

  // A visitor does not know yet what was asked.
  useLayoutEffect(() => listRef.current?.scrollToRow(source.get().length - 1), [source]);

  useEffect(() => {
    const timer = setTimeout(SharedReports.preload, PRELOAD_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  return (
    <View style={styles.window}>
      <View style={styles.chat}>
        <BrandBar />
        <View style={styles.messages}>
          <ChatMessagesList
            chatId={NEW_CHAT}
            source={source}
            listRef={listRef}
            isWide
            isVerySmallScreen={false}
            mobileNavigation={null}
            mode="sharing"
            spaceBelow={50}
          />
        </View>
      </View>
      {firstReport && <SharedReports source={source} first={firstReport} />}
    </View>
  );
}

const styles = StyleSheet.create({
  window: {flex: 1, flexDirection: 'row', overflow: 'hidden', backgroundColor: palette.bg_2},
  chat: {flex: 1, minWidth: 0},
  messages: {flex: 1},
});
