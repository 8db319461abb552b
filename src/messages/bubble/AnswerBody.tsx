import {memo, type ReactNode} from 'react';
import {StyleSheet} from 'react-native';
import {PlainView} from '@/device/views/Plain';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';
import {ms} from '@/ui/tokens';
import {ChatCardActionCard} from '../ChatCardActionCard';
import {CompanyBasicActionCard} from '../CompanyBasicActionCard';
import {MessagePrompt} from '../prompt/MessagePrompt';
import {ReportAction} from '../ReportAction';
import {AnswerTrade} from '../trade/AnswerTrade';
import {cutAnswer, type AnswerInsert, type AnswerPart} from './cutAnswer';
import {useGrowingMessage} from './useGrowingMessage';
import {useResultOpener, type ResultOrigin} from './useResultOpener';

interface Surroundings extends ResultOrigin {
  isVerySmallScreen: boolean | undefined;
  /** More of the answer may come: its diagrams wait. */
  isWriting: boolean;
  /** No more of it will come. While neither holds, nobody knows. */
  hasEnded: boolean;
}

interface InsertProps {
  part: AnswerInsert;
  message: ChatMessage;
  surroundings: Surroundings;
}

function Insert({part, message, surroundings}: InsertProps) {
  const {chatId, hasEnded} = surroundings;
  const opener = useResultOpener(surroundings);
  switch (part.type) {
    case 'report':
      return (
        <ReportAction
          action={part}
          hasEnded={hasEnded && !message.report_generating}
          onPress={opener.openReport}
        />
      );
    case 'chat_card':
      return <ChatCardActionCard card={part.card} answerType={message.type} onPress={opener.openChatCard} />;
    case 'company_basic':
      return <CompanyBasicActionCard companyBasic={part.companyBasic} onPress={opener.openCompany} />;
    case 'tendata':
      return <AnswerTrade records={part.record} actions={message.actions} />;
    case 'interrupt':
      return (
        <MessagePrompt
          messageId={message.id}
          chatId={chatId}
          position={part.position}
          payload={part.payload}
        />
      );
  }
}

/** The answer's text with its cards and questions between the pieces, in order. */
function renderMessageWithInterrupts(message: ChatMessage, surroundings: Surroundings): ReactNode[] {
  const {parts, open} = cutAnswer(message);
  const isCut = parts.some(({type}) => type !== 'text');
  // Numbered by kind: a piece of text keeps its view when a card appears behind it.
  const counts: Partial<Record<AnswerPart['type'], number>> = {};

  return [...parts, ...open].map(part => {
    const count = (counts[part.type] ?? 0) + 1;
    counts[part.type] = count;
    const key = `${part.type}-${part.type === 'interrupt' ? part.position : count}`;
    if (part.type !== 'text') {
      return (
        <PlainView key={key} style={styles.insert}>
          <Insert part={part} message={message} surroundings={surroundings} />
        </PlainView>
      );
    }
    return (
      <MarkdownComponents
        key={key}
        content={part.text}
        fontSize={isCut ? ms(16) : undefined}
        isVerySmallScreen={surroundings.isVerySmallScreen}
        deferMermaidRender={surroundings.isWriting}
      />
    );
  });
}

export const AnswerBody = memo(function AnswerBody({
  message,
  source,
  ...surroundings
}: Surroundings & {message: ChatMessage; source: MessageSource | undefined}) {
  return renderMessageWithInterrupts(useGrowingMessage(source, message), surroundings);
});

const styles = StyleSheet.create({
  // The same distance to what follows as a paragraph has.
  insert: {alignSelf: 'stretch', marginBottom: 12},
});
