import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import {memo, useState} from 'react';
import {Pressable, StyleSheet, type GestureResponderEvent} from 'react-native';
import type {ChatId, ChatMessage, MessageId} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useResponsive} from '@/ui/responsive';
import {ms} from '@/ui/tokens';
import {copyMarkdown} from '@/markdown/handleCopy';
import {PlainText, PlainView} from '@/device/views/Plain';
import {RepeatedGlyph} from '@/device/views/RepeatedGlyph';
import {MessageSheets} from './actions/MessageSheets';
import {statusToMarkdown} from './thinking/readStatus';
import {StatusBody} from './thinking/StatusBody';
import {StatusMenu, type Point} from './thinking/StatusMenu';
import {useThinkingSeconds} from './thinking/useThinkingSeconds';

const LONG_PRESS_MS = 500;

/** Whether the steps of a message are folded, once somebody has pressed there: a picture of it shows them alike. */
const folds = new Map<MessageId, boolean>();

const READ = [
  'id',
  'chat_id',
  'type',
  'status',
  'thinking',
  'thinking_seconds',
  'created_at',
  'interrupts',
] as const satisfies (keyof ChatMessage)[];

type WorkedOn = Pick<ChatMessage, (typeof READ)[number] | 'message'>;

export interface ThinkingPanelProps {
  /** An answer; errors and violations have no panel. */
  message: WorkedOn;
  /** The chat that is shown; serves where the message itself names none. */
  conversationId?: ChatId;
  isVerySmallScreen?: boolean;
  /** The newest answer is being written: its diagrams wait. */
  isWriting?: boolean;
  /** Until somebody unfolds them, the steps are one line. */
  startsFolded?: boolean;
}

/** Of the answer's text only counts that there is one: the steps stand still while it grows. */
const isSamePanel = (
  {message: before, ...surroundings}: ThinkingPanelProps,
  {message: after, ...others}: ThinkingPanelProps,
) =>
  READ.every(name => before[name] === after[name]) &&
  !before.message === !after.message &&
  surroundings.conversationId === others.conversationId &&
  surroundings.isVerySmallScreen === others.isVerySmallScreen &&
  surroundings.isWriting === others.isWriting;

/** How long the assistant worked on an answer, and its steps. */
export const ThinkingPanel = memo(function ThinkingPanel({
  message,
  conversationId,
  isVerySmallScreen,
  isWriting = false,
  startsFolded = false,
}: ThinkingPanelProps) {
  const isMobile = useResponsive(screen => screen.isMobile);
  const [isCollapsed, setIsCollapsed] = useState(folds.get(message.id) ?? startsFolded);
  const fold = (isFolded: boolean) => {
    folds.set(message.id, isFolded);
    setIsCollapsed(isFolded);
  };
  const [menuPoint, setMenuPoint] = useState<Point | null>(null);
  const [selection, setSelection] = useState({count: 0, text: ''});
  const {status, type} = message;

  const body = (
    <StatusBody
      status={status}
      hasAnswerText={!!message.message}
      isStopped={type === 'CANCELLED'}
      isThinking={!!message.thinking}
      interrupts={message.interrupts}
      messageId={message.id}
      chatId={message.chat_id ?? conversationId}
      isVerySmallScreen={isVerySmallScreen}
      isWriting={isWriting}
    />
  );
  const handleStatusLongPress = ({nativeEvent}: GestureResponderEvent) => {
    if (status) setMenuPoint({x: nativeEvent.pageX, y: nativeEvent.pageY});
  };

  return (
    <PlainView style={styles.panel}>
      <Header message={message} isCollapsed={isCollapsed} onToggle={() => fold(!isCollapsed)} />
      {!isCollapsed &&
        (isMobile ? (
          <Pressable
            // Readers go to the steps themselves; the header collapses them.
            accessible={false}
            tabIndex={-1}
            aria-label="收起思考内容"
            delayLongPress={LONG_PRESS_MS}
            onPress={() => fold(true)}
            onLongPress={handleStatusLongPress}
            style={styles.body}
          >
            {body}
          </Pressable>
        ) : (
          body
        ))}
      {isMobile && (
        <>
          <StatusMenu
            point={menuPoint}
            onClose={() => setMenuPoint(null)}
            onCopy={() => {
              setMenuPoint(null);
              void copyMarkdown(statusToMarkdown(status ?? ''));
            }}
            onSelectText={
              type === 'SYSTEM'
                ? () => {
                    setMenuPoint(null);
                    // Kept as it is now: a step that comes later would take the selection away.
                    const text = statusToMarkdown(status ?? '');
                    // Two layers cannot change places in one frame on every system.
                    requestAnimationFrame(() => setSelection(({count}) => ({count: count + 1, text})));
                  }
                : undefined
            }
          />
          {selection.count > 0 && (
            <MessageSheets
              key={selection.count}
              sheet="text"
              // The steps alone: the tables stand in the answer.
              message={{...message, message: selection.text, actions: []}}
            />
          )}
        </>
      )}
    </PlainView>
  );
}, isSamePanel);

interface HeaderProps {
  message: WorkedOn;
  isCollapsed: boolean;
  onToggle: () => void;
}

/** The only part that counts: a second draws nothing else again. */
function Header({message, isCollapsed, onToggle}: HeaderProps) {
  const {Colors} = useThemeContext();
  const seconds = useThinkingSeconds(message);
  const Chevron = isCollapsed ? ChevronDown : ChevronUp;
  return (
    <GeneralPressable
      hoverType="opacity"
      hitSlop={8}
      accessibilityLabel={isCollapsed ? '展开思考内容' : '收起思考内容'}
      aria-expanded={!isCollapsed}
      onPress={onToggle}
      style={styles.header}
    >
      <RepeatedGlyph look={`steps ${isCollapsed} ${Colors.TEXT_2}`}>
        <Chevron size={ms(16)} color={Colors.TEXT_2} />
      </RepeatedGlyph>
      <PlainText style={[styles.title, {color: Colors.TEXT_2}]}>
        {message.type === 'CANCELLED' ? '已停止' : `已思考（${seconds}秒）`}
      </PlainText>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  panel: {alignSelf: 'stretch', gap: 8},
  header: {flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 4, minHeight: 28},
  title: {fontSize: ms(14), lineHeight: ms(20), fontVariant: ['tabular-nums']},
  body: {cursor: 'auto'},
});
