import {useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {ChatMessageBubble} from '@/messages/ChatMessageBubble';
import {Conversation} from '@/messages/Conversation';
import type {ChatMessage} from '@/state/chat/types';
import {SampleButton, Section} from '../kit/Section';
import {CONVERSATION} from './conversation';
import {longAnswer} from './texts';

const PIECE = 12;
const PIECE_MS = 40;
const STEPS = [
  '理解需求',
  '\n识别行业与地区',
  '\n---\n搜索潜在客户',
  '\n正在检索企业库',
  '\n正在比对海关数据',
  '\n+++',
];
const STEP_PIECES = 25;

const ANSWER_LENGTH = 1500;

/** An answer as it stands after so many pieces: the working steps first, then the text. */
function answerAfter(pieces: number, created_at: string): ChatMessage {
  const steps = Math.min(STEPS.length, Math.ceil(pieces / STEP_PIECES));
  const textPieces = pieces - STEPS.length * STEP_PIECES;
  return {
    id: 99,
    chat_id: 12,
    type: 'SYSTEM',
    status: STEPS.slice(0, steps).join(''),
    thinking: textPieces <= 0,
    isGenerating: textPieces * PIECE < ANSWER_LENGTH,
    thinking_seconds: 6,
    message: longAnswer(ANSWER_LENGTH).slice(0, Math.max(0, textPieces * PIECE)),
    created_at,
  };
}

/** Every kind of message, and one that can be watched while it is written. */
export function ConversationSample() {
  const [pieces, setPieces] = useState(0);
  const [startedAt, setStartedAt] = useState('');
  const isWriting = pieces > 0 && pieces < STEPS.length * STEP_PIECES + ANSWER_LENGTH / PIECE;
  useEffect(() => {
    if (!isWriting) return undefined;
    const timer = setInterval(() => setPieces(old => old + 1), PIECE_MS);
    return () => clearInterval(timer);
  }, [isWriting]);

  const messages = [...(pieces ? [answerAfter(pieces, startedAt)] : []), ...[...CONVERSATION].reverse()];
  return (
    <Section title="对话">
      <View style={styles.list}>
        <Conversation>
          {messages.map((message, place) => (
            <ChatMessageBubble
              key={message.id}
              message={message}
              messageIndex={place}
              messageList={messages}
              isLast={place === 0}
              handleLinkInquirer={() => undefined}
            />
          ))}
        </Conversation>
      </View>
      <SampleButton
        text={isWriting ? '停止' : '写一个回答'}
        onPress={() => {
          setStartedAt(new Date().toISOString());
          setPieces(isWriting ? 0 : 1);
        }}
      />
    </Section>
  );
}

const styles = StyleSheet.create({
  list: {flexDirection: 'column-reverse', gap: 16, width: '100%'},
});
