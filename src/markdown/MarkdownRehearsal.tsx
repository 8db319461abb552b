import {memo, useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {whenIdle} from '@/core/whenIdle';
import {inert} from '@/device/repairs/inert';
import {MarkdownComponents} from './MarkdownComponents';

/** What answers are usually made of, cut where a stream might cut it. */
const PIECES = [
  '甲 a',
  '，**乙 b',
  '**\n\n## 丙 c\n\n',
  '*丁 d*、`e`与[戊',
  '](https://example.com)。\n\n- 己\n- 庚\n\n1. 辛\n\n',
  '| 壬 | 癸 |\n| --- | ---: |\n| 1',
  ' | 2 |\n\n子',
];
const LATEST_MS = 3000;
const WITHOUT_IDLE_MS = 200;

let isRehearsed = false;

/**
 * Writes a small answer that nobody sees, bit by bit while nothing else goes on, once in a run of the app. The
 * parser and its patterns are compiled at their first use, and styles and fonts are loaded at theirs: all of that
 * would hold up the first words of the first real answer.
 */
export const MarkdownRehearsal = memo(function MarkdownRehearsal() {
  const [written, setWritten] = useState(isRehearsed ? Infinity : 0);
  const isOver = written > PIECES.length;
  useEffect(() => {
    if (!isOver) return whenIdle(() => setWritten(written + 1), LATEST_MS, WITHOUT_IDLE_MS);
    isRehearsed = true;
    return undefined;
  }, [written, isOver]);

  if (written === 0 || isOver) return null;
  return (
    <View {...inert} aria-hidden style={styles.unseen}>
      <MarkdownComponents content={PIECES.slice(0, written).join('')} deferMermaidRender />
    </View>
  );
});

const styles = StyleSheet.create({
  unseen: {position: 'absolute', left: 16, right: 16, height: 0, overflow: 'hidden', opacity: 0},
});
