import {memo, useMemo} from 'react';
import {StyleSheet} from 'react-native';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import type {ChatId, InterruptPayload, MessageId} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {PlainView} from '@/device/views/Plain';
import {hasInterruptResumeValue, resolveInterruptArrayIndex} from '../interruptTags';
import {MessagePrompt} from '../prompt/MessagePrompt';
import {readStatus} from './readStatus';
import {StepRow} from './StepRow';

export interface StatusBodyProps {
  status: string | undefined;
  hasAnswerText: boolean;
  isStopped: boolean;
  isThinking: boolean;
  interrupts: readonly (InterruptPayload | null)[] | undefined;
  messageId: MessageId;
  chatId: ChatId | undefined;
  isVerySmallScreen: boolean | undefined;
  /** The newest answer is being written: its diagrams wait. */
  isWriting: boolean;
}

/** The steps of the assistant's work. The growing answer below does not draw it again. */
export const StatusBody = memo(function StatusBody({
  status,
  hasAnswerText,
  isStopped,
  isThinking,
  interrupts,
  messageId,
  chatId,
  isVerySmallScreen,
  isWriting,
}: StatusBodyProps) {
  const {Colors} = useThemeContext();
  const {parts, isFinished} = useMemo(() => readStatus(status, hasAnswerText), [status, hasAnswerText]);
  const drawing = {isVerySmallScreen, deferMermaidRender: isWriting};
  if (!parts.length && !isFinished) return null;

  return (
    <PlainView style={styles.timeline}>
      {parts.map((part, index) => {
        if (part.kind === 'contentMd') {
          return (
            <MarkdownComponents
              key={index}
              content={part.markdown}
              textColor={Colors.TEXT_1}
              linkColorInput={Colors.TEXT_1}
              fontSize={16}
              {...drawing}
            />
          );
        }
        if (part.kind === 'interrupt') {
          // An open question stands at the end of the answer, not here.
          const position = resolveInterruptArrayIndex(interrupts, part.displayIndex);
          const payload = position === null ? null : interrupts?.[position];
          if (position === null || !payload || !hasInterruptResumeValue(payload)) return null;
          return (
            <MessagePrompt
              key={index}
              messageId={messageId}
              chatId={chatId}
              position={position}
              payload={payload}
            />
          );
        }
        return (
          <StepRow
            key={index}
            title={part.title}
            liveDetail={part.liveDetail}
            markdown={part.markdown}
            mark={!part.isCurrent ? 'done' : isStopped ? 'stopped' : 'running'}
            hasNext={parts[index + 1]?.kind === 'step' || (isFinished && index === parts.length - 1)}
            isThinking={isThinking && !isStopped}
            {...drawing}
          />
        );
      })}
      {isFinished && <StepRow title="完成" mark="done" hasNext={false} />}
    </PlainView>
  );
});

const styles = StyleSheet.create({timeline: {gap: 8}});
