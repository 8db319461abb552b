import {StyleSheet, Text, View} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {MONOSPACE, type MarkdownTheme} from './theme';

interface StreamCodeBlockProps {
  value: string;
  /** As the text names it; absent when it names none. */
  language?: string;
  theme: MarkdownTheme;
  onCopy: (text: string) => void;
}

/** A box of code with its language and a copy button. Long lines wrap: many a block holds a letter. */
export function StreamCodeBlock({value, language, theme, onCopy}: StreamCodeBlockProps) {
  const isCaptured = useIsCaptured();
  return (
    <View
      style={[styles.box, {backgroundColor: theme.codeBackgroundColor, borderColor: theme.codeBorderColor}]}
    >
      <View style={styles.header}>
        {language ? <Text style={[styles.language, {color: theme.mutedTextColor}]}>{language}</Text> : null}
        {!isCaptured && (
          <GeneralPressable
            aria-label="复制代码"
            hoverType="opacity"
            hitSlop={12}
            onPress={() => onCopy(value)}
          >
            <Text style={[styles.copy, {color: theme.linkColor}]}>复制</Text>
          </GeneralPressable>
        )}
      </View>
      {/* One text for all lines: a growing block changes a single element. An empty one keeps its line. */}
      <Text style={[styles.code, {color: theme.codeTextColor}]}>{value.replaceAll('\r\n', '\n') || ' '}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {width: '100%', borderWidth: 1, borderRadius: 8, marginBottom: 12, overflow: 'hidden'},
  header: {flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 12, paddingTop: 10},
  language: {fontSize: 12, lineHeight: 16, textTransform: 'uppercase'},
  copy: {fontSize: 12, lineHeight: 16},
  code: {
    paddingHorizontal: 12,
    paddingTop: 6,
    paddingBottom: 12,
    fontFamily: MONOSPACE,
    fontSize: 14,
    lineHeight: 20,
    includeFontPadding: false,
  },
});
