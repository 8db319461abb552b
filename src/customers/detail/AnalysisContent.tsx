import {StyleSheet, Text, View} from 'react-native';
import {StreamMarkdownWrapper} from '@/markdown/MarkdownComponents';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {factValueToMarkdown, type AiAnalysis, type AnalysisRow} from './aiAnalysis';

export function AnalysisContent({analysis}: {analysis: AiAnalysis}) {
  return (
    <View style={styles.content}>
      {analysis.mode === 'blocks'
        ? analysis.blocks.map(({title, ...block}, position) => (
            <View key={position} style={styles.block}>
              {title !== '' && <Title text={title} />}
              {block.type === 'text' ? <Markdown text={block.data} /> : <FindingsTable rows={block.data} />}
            </View>
          ))
        : analysis.entries.map(([name, value]) => (
            <View key={name} style={styles.block}>
              <Title text={name} />
              <Markdown text={factValueToMarkdown(value)} />
            </View>
          ))}
    </View>
  );
}

function Title({text}: {text: string}) {
  const {Colors} = useThemeContext();
  return (
    <Text role="heading" selectable style={[styles.title, {color: Colors.TEXT_1}]}>
      {text}
    </Text>
  );
}

function Markdown({text}: {text: string}) {
  const {Colors} = useThemeContext();
  return <StreamMarkdownWrapper content={text} textColor={Colors.TEXT_1} fontSize={14} isSelectable />;
}

function FindingsTable({rows}: {rows: AnalysisRow[]}) {
  const {Colors} = useThemeContext();
  const secondary = {color: Colors.TEXT_2};
  return (
    <View style={styles.table}>
      <View style={styles.row}>
        <Text style={[styles.label, styles.strong, secondary]}>维度</Text>
        <Text style={[styles.value, styles.strong, secondary]}>关键情报详情</Text>
      </View>
      {rows.map(({label, value}, position) => (
        <View key={position} style={styles.row}>
          <Text selectable style={[styles.label, secondary]}>
            {label}
          </Text>
          <Text selectable style={[styles.value, {color: Colors.TEXT_1}]}>
            {value}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  content: {gap: 8},
  block: {gap: ms(8), marginVertical: 4},
  title: {fontSize: ms(16), lineHeight: ms(24), fontWeight: '600'},
  table: {gap: 12},
  row: {flexDirection: 'row', gap: 12},
  label: {width: 143, fontSize: 14, lineHeight: 20},
  value: {flex: 1, minWidth: 0, fontSize: 14, lineHeight: 20},
  strong: {fontWeight: '600'},
});
