import {memo, useCallback, useEffect, useRef} from 'react';
import {StyleSheet, Text} from 'react-native';
import {PlainText, PlainView} from '@/device/views/Plain';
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
  const latest = useRef(value);
  useEffect(() => {
    latest.current = value;
  }, [value]);
  const copy = useCallback(() => onCopy(latest.current), [onCopy]);
  return (
    <PlainView
      style={[styles.box, {backgroundColor: theme.codeBackgroundColor, borderColor: theme.codeBorderColor}]}
    >
      <PlainView style={styles.header}>
        {language ? (
          <PlainText style={[styles.language, {color: theme.mutedTextColor}]}>{language}</PlainText>
        ) : null}
        {!isCaptured && <CopyButton color={theme.linkColor} onPress={copy} />}
      </PlainView>
      {/* One text for all lines: a growing block changes a single element. An empty one keeps its line. */}
      <PlainText style={[styles.code, {color: theme.codeTextColor}]}>
        {value.replaceAll('\r\n', '\n') || ' '}
      </PlainText>
    </PlainView>
  );
}

/** Apart from the code, which may grow: the button is not drawn again with each piece. */
const CopyButton = memo(function CopyButton({color, onPress}: {color: string; onPress: () => void}) {
  return (
    <GeneralPressable aria-label="复制代码" hoverType="opacity" hitSlop={12} onPress={onPress}>
      <Text style={[styles.copy, {color}]}>复制</Text>
    </GeneralPressable>
  );
});

const styles = StyleSheet.create({
  box: {width: '100%', borderWidth: 1, borderRadius: 8, marginBottom: 12},
  header: {flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 12, paddingTop: 10},
  language: {fontSize: 12, lineHeight: 16, textTransform: 'uppercase'},
  copy: {fontSize: 12, lineHeight: 16, userSelect: 'none'},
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
