import {useRef, type Ref} from 'react';
import {StyleSheet, View, type HostInstance} from 'react-native';
import type {ChatMessage, MessageListRef} from '@/state/chat/types';
import {Conversation} from '@/messages/Conversation';
import {MessageBubble} from '@/messages/MessageBubble';
import {CaptureHost} from '@/ui/pictures/CaptureHost';
import {useThemeContext} from '@/ui/ColorThemeProvider';

const WIDTH = 800;

interface MessageShareImageCaptureLayerProps {
  messages: readonly ChatMessage[] | null;
  /** Receives the view to be captured; it is there also without messages. */
  hostRef: Ref<HostInstance>;
}

/** Draws messages outside the screen, one below the other, for a picture of them. */
export function MessageShareImageCaptureLayer({messages, hostRef}: MessageShareImageCaptureLayerProps) {
  const {Colors} = useThemeContext();
  return (
    <CaptureHost hostRef={hostRef} width={WIDTH} backgroundColor={Colors.BG_1}>
      {messages?.length ? (
        <Conversation mode="sharing">
          <Column messages={messages} />
        </Conversation>
      ) : null}
    </CaptureHost>
  );
}

const ignoreChange = () => undefined;
const findNoPartner = () => '';

function Column({messages}: {messages: readonly ChatMessage[]}) {
  const scrollView: MessageListRef = useRef(null);
  return (
    <View style={styles.column}>
      {messages.map((message, place) => (
        <MessageBubble
          key={`share-capture-${message.id}-${place}`}
          message={message}
          isLast={place === messages.length - 1}
          isSending={false}
          isVerySmallScreen={false}
          scrollViewRef={scrollView}
          onSetMessages={ignoreChange}
          onFindPairMessageIds={findNoPartner}
          isInViewport
          isAtBottom={false}
          mobileNavigation={null}
          mode="normal"
          exportMode
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({column: {padding: 16, gap: 16, alignItems: 'stretch'}});
