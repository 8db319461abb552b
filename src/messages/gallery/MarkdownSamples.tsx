import {useEffect, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {NextStepButton} from '@/ui/NextStepButton';
import {StreamMarkdownWrapper} from '../MarkdownComponents';
import {longAnswer, TEXTS} from './texts';

const PIECE = 24;
const PIECE_MS = 16;

/** Every kind of text, whole. */
export function TextKindSamples() {
  return Object.entries(TEXTS).map(([name, text]) => (
    <View key={name} style={styles.card}>
      <Text style={styles.name}>{name}</Text>
      <StreamMarkdownWrapper content={text} fontSize={16} />
    </View>
  ));
}

/** An answer as it is being written. */
export function StreamedTextSample({length = 4000}: {length?: number}) {
  const [text] = useState(() => longAnswer(length));
  const [shown, setShown] = useState(0);
  const isStreaming = shown > 0 && shown < text.length;
  useEffect(() => {
    if (!isStreaming) return;
    const timer = setInterval(() => setShown(old => old + PIECE), PIECE_MS);
    return () => clearInterval(timer);
  }, [isStreaming]);

  return (
    <View style={styles.card}>
      <Text style={styles.name}>逐字写出</Text>
      <NextStepButton
        text={isStreaming ? '停止' : '开始'}
        textSize={14}
        paddingVertical={8}
        onPress={() => setShown(isStreaming ? 0 : PIECE)}
      />
      <StreamMarkdownWrapper content={text.slice(0, shown)} fontSize={16} deferMermaidRender={isStreaming} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {width: '100%', gap: 12, padding: 16, borderRadius: 16, backgroundColor: '#fff'},
  name: {fontSize: 12, color: '#6b7480'},
});
