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
/**
 * What answers are usually made of, cut where a stream might cut it. It holds the letters that most texts are written
 * with, since a browser takes each out of the font at its first use. They are sorted, so that they make no words.
 */
const PIECES = [
  '一三上下不与业两个中为主么之也了事二于些交产人从他付代以们价 a',
  '任会但位体作你使供信先全公关其内出分利到制前力加动化十单厂去，**乙 b',
  '**又发口只可司合同后向和品售商回因国在地场外多大天好如子学它定\n\n## 丙 c\n\n',
  '实客家对将小就工己已市常年并应度开当很得德心性情想意成我或户*丁 d*、`e`与[戊',
  '](https://example.com)。\n\n- 所手把报政新方无日时明易是最月有本机来样格次欧款正此求没法海\n- 庚\n\n1. 辛\n\n',
  '| 壬 | 癸 |\n| --- | ---: |\n| 1',
  ' | 2 |\n\n点然物特现理生用由的盘相看着知种第等经给美者而能自行表西要见',
  '订证询说货质购贸起过运还这进通道那部都采里重量销长问间需面高',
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
