import {use, type ReactNode} from 'react';
import {ActivityIndicator, Keyboard, StyleSheet} from 'react-native';
import {INQUIRER_REPLY_ACTION} from '@/state/chat/actions/messageActions';
import {ANSWER_TYPES} from '@/state/chat/messages/messageRecords';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';
import {getLocalImageSource} from '@/core/images';
import {Picture} from '@/device/views/Picture';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {plainSurface, plainText, plainView} from '@/device/views/Plain';
import {createColoredStyles} from '@/ui/coloredStyles';
import type {PlainViewProps} from '@/device/views/Plain.types';
import {useConversation} from '../Conversation';
import {InquirerReplyButton} from '../ownersParts';
import {AnswerBody} from './AnswerBody';
import {QuestionText} from './QuestionText';
import {ReadOnlyContext} from './ReadOnlyContext';
import type {ResultOrigin} from './useResultOpener';

interface MessageBodyProps extends Omit<ResultOrigin, 'messageId'> {
  message: ChatMessage;
  source: MessageSource | undefined;
  isVerySmallScreen: boolean | undefined;
  isWriting: boolean;
  hasEnded: boolean;
  onRetry: () => void;
  /** Set while messages are being picked. */
  onSelect: (() => void) | undefined;
}

/** The message itself, between its time and its buttons. */
export function MessageBody({
  message,
  chatId,
  mobileNavigation,
  mode,
  onRetry,
  onSelect,
  ...answer
}: MessageBodyProps) {
  const {getColor} = useThemeContext();
  const styles = useStyles();
  const {isMobile} = useConversation();
  const isCaptured = useIsCaptured();
  const isReadOnly = use(ReadOnlyContext);
  const {type} = message;
  const origin = {messageId: message.id, chatId, mobileNavigation, mode};

  /**
   * On phones a press on the text puts the keyboard away, and the message around it learns nothing of it, unless
   * messages are being picked: then most of what a finger can meet is text.
   */
  const bodyRow = (style: PlainViewProps['style'], ...children: ReactNode[]) =>
    isMobile
      ? plainSurface({onPress: onSelect ?? Keyboard.dismiss, style}, ...children)
      : plainView({style}, ...children);

  if (type === 'USER') {
    return bodyRow(
      styles.questionRow,
      message.waiting && (
        <ActivityIndicator size="small" color={getColor('primary')} accessibilityLabel="发送中" />
      ),
      <QuestionText text={message.message} quotes={message.quotes} {...origin} />,
    );
  }

  const body = ANSWER_TYPES.has(type) && <AnswerBody message={message} {...origin} {...answer} />;
  if (type !== 'ERROR' && type !== 'VIOLATION') {
    const isAnswer = type === 'SYSTEM';
    const isWhole = isAnswer && answer.hasEnded;
    return bodyRow(
      isAnswer ? styles.answer : [styles.answer, styles.endsWithText],
      body,
      isWhole && !isCaptured && mode !== 'sharing' && message.actions?.includes(INQUIRER_REPLY_ACTION) && (
        <InquirerReplyButton chatId={chatId} answer={message} />
      ),
      isWhole && plainText({style: styles.origin}, '（以上内容由AI生成）'),
    );
  }

  return bodyRow(
    styles.failedRow,
    plainView({style: [styles.failed, isMobile ? styles.narrowed : styles.narrowedWide]}, body),
    type === 'ERROR' && !isReadOnly && (
      <GeneralPressable
        hoverType="opacity"
        hitSlop={6}
        accessibilityLabel="重试"
        onPress={onRetry}
        style={[styles.retry, {backgroundColor: getColor('message_retry_bg')}]}
      >
        <Picture source={getLocalImageSource('icon/retry.png')} style={styles.retryIcon} />
      </GeneralPressable>
    ),
  );
}

const BODY = {maxWidth: '100%', cursor: 'auto'} as const;
const ROW = {...BODY, flexDirection: 'row', alignItems: 'flex-end', gap: 8} as const;

const useStyles = createColoredStyles(Colors =>
  StyleSheet.create({
    answer: {...BODY, alignSelf: 'stretch'},
    failedRow: {...ROW, alignSelf: 'stretch'},
    // Room at the side shows at a glance who speaks.
    questionRow: {...ROW, paddingLeft: 32},
    // The column's own distance follows; the last paragraph's would come on top.
    endsWithText: {marginBottom: -12},
    failed: {flex: 1, minWidth: 0, marginBottom: -12},
    narrowed: {maxWidth: '97%'},
    narrowedWide: {maxWidth: '90%'},
    origin: {fontSize: ms(12), lineHeight: ms(18), textAlign: 'right', color: Colors.TEXT_3},
    retry: {alignItems: 'center', justifyContent: 'center', width: 32, height: 32, borderRadius: 16},
    retryIcon: {width: 18, height: 18},
  }),
);
