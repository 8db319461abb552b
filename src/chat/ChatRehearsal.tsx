import {memo, startTransition, useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {whenIdle} from '@/core/whenIdle';
import {inert} from '@/device/repairs/inert';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {ChatMessageBubble} from '@/messages/ChatMessageBubble';
import {Conversation} from '@/messages/Conversation';
import {useIsInFront} from '@/navigation/useIsInFront';
import type {ChatMessage} from '@/state/chat/types';

const MESSAGES: ChatMessage[] = [
  {id: 'rehearsed answer', type: 'SYSTEM', message: '甲'},
  {id: 'rehearsed question', type: 'USER', message: '乙'},
];
/** What answers are usually made of, cut where a stream might cut it. */
const PIECES = [
  '甲 a',
  '，**乙 b',
  '**\n\n## 丙 c\n\n',
  '*丁 d*、`e`与[戊',
  '](https://example.com)。\n\n- 己\n- 庚\n\n1. 辛\n\n',
  '| 壬 | 癸 |\n| --- | ---: |\n| 1',
  ' | 2 |\n\n> 子\n\n',
  '```text\nf',
];
const LATEST_MS = 3000;
const WITHOUT_IDLE_MS = 200;

/** Rounds since the app was started, on whatever screen. */
let rounds = 0;

/**
 * Draws two messages and writes a small answer that nobody sees, bit by bit while nothing else goes on, once in a run
 * of the app. Code is compiled at its first use, and styles and fonts are loaded at theirs: all of that would hold up
 * the first chat that is opened, and the first words of the first real answer.
 */
export const ChatRehearsal = memo(function ChatRehearsal() {
  const isInFront = useIsInFront();
  const [round, setRound] = useState(rounds);
  const isOver = round > PIECES.length;
  useEffect(() => {
    if (!isInFront || isOver) return undefined;
    // Drawn in slices: a press in between comes first.
    const drawNext = () => startTransition(() => setRound(++rounds));
    return whenIdle(drawNext, LATEST_MS, WITHOUT_IDLE_MS);
  }, [isInFront, isOver, round]);

  if (round === 0 || isOver) return null;
  return (
    <View {...inert} aria-hidden style={styles.unseen}>
      <Conversation>
        {MESSAGES.map(message => (
          <ChatMessageBubble key={message.id} message={message} />
        ))}
      </Conversation>
      <MarkdownComponents content={PIECES.slice(0, round).join('')} deferMermaidRender />
    </View>
  );
});

const styles = StyleSheet.create({
  unseen: {position: 'absolute', left: 16, right: 16, height: 0, overflow: 'hidden', opacity: 0},
});
