import {memo, type ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useChatContext} from '@/chat/ChatProvider';
import type {ChatMessage} from '@/chat/types';
import {ms} from '@/ui/tokens';
import {ChatCardActionCard} from '../ChatCardActionCard';
import {CompanyBasicActionCard} from '../CompanyBasicActionCard';
import {MarkdownComponents} from '../MarkdownComponents';
import {MessageSelections} from '../MessageSelections';
import {ReportAction} from '../ReportAction';
import {TendataRecordAction} from '../TendataRecordAction';
import {cutAnswer, type AnswerInsert} from './cutAnswer';
import type {ResultOpener} from './useResultOpener';

interface AnswerBodyProps {
  message: ChatMessage;
  chatId: number;
  isVerySmallScreen: boolean | undefined;
  /** The newest answer is being written: its diagrams wait. */
  isWriting: boolean;
  opener: ResultOpener;
}

type Surroundings = AnswerBodyProps & {
  setMessages: (update: (messages: ChatMessage[]) => ChatMessage[]) => void;
};

function renderInsert(part: AnswerInsert, {message, chatId, opener, setMessages}: Surroundings): ReactNode {
  switch (part.type) {
    case 'report':
      return <ReportAction action={part} onPress={opener.openReport} />;
    case 'chat_card':
      return <ChatCardActionCard card={part.card} onPress={opener.openChatCard} />;
    case 'company_basic':
      return <CompanyBasicActionCard companyBasic={part.companyBasic} onPress={opener.openCompany} />;
    case 'tendata':
      return <TendataRecordAction record={part.record} />;
    case 'interrupt':
      return (
        <MessageSelections
          index={part.position}
          message_id={Number(message.id)}
          chat_id={chatId}
          payload={part.payload}
          setMessages={setMessages}
        />
      );
  }
}

/** The answer's text with its cards and questions between the pieces, in order. */
function renderMessageWithInterrupts(message: ChatMessage, surroundings: Surroundings): ReactNode[] {
  const {parts, open} = cutAnswer(message);
  const isCut = parts.some(({type}) => type !== 'text');
  // Numbered by kind: a piece of text keeps its view when a card appears behind it.
  const counts = {text: 0, report: 0, chat_card: 0, company_basic: 0, tendata: 0, interrupt: 0};

  return [...parts, ...open].map(part => {
    const key = `${part.type}-${part.type === 'interrupt' ? part.position : counts[part.type]++}`;
    if (part.type !== 'text') {
      return (
        <View key={key} style={styles.insert}>
          {renderInsert(part, surroundings)}
        </View>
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

/** What the assistant answered. */
export const AnswerBody = memo(function AnswerBody(props: AnswerBodyProps) {
  const changeMessages = useChatContext(chat => chat.setMessages);
  return renderMessageWithInterrupts(props.message, {
    ...props,
    setMessages: update => changeMessages(props.chatId, update),
  });
});

const styles = StyleSheet.create({
  // The same distance to what follows as a paragraph has.
  insert: {alignSelf: 'stretch', marginBottom: 12},
});
