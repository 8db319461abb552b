import {memo} from 'react';
import {ActivityIndicator, StyleSheet} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ThinkingFinished} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {PlainText, PlainView} from '@/device/views/Plain';
import {PulsingText} from '@/device/views/PulsingText';
import {RepeatedGlyph} from '@/device/views/RepeatedGlyph';
import {createColoredStyles} from '@/ui/coloredStyles';

const MARK_SIZE = ms(16);
const PULSE = {from: 0.3, to: 1, durationMs: 800};

interface StepRowProps {
  title: string | null;
  liveDetail?: string | null;
  markdown?: string;
  mark: 'done' | 'running' | 'stopped';
  /** A line leads on to the next row. */
  hasNext: boolean;
  /** The assistant is at work. */
  isThinking?: boolean;
  isVerySmallScreen?: boolean;
  deferMermaidRender?: boolean;
}

export const StepRow = memo(function StepRow({
  title,
  liveDetail,
  markdown,
  mark,
  hasNext,
  isThinking = false,
  isVerySmallScreen,
  deferMermaidRender,
}: StepRowProps) {
  const {Colors} = useThemeContext();
  const styles = useStyles();
  return (
    <PlainView style={styles.row}>
      <PlainView style={styles.marks}>
        <PlainView style={styles.mark}>
          {mark === 'done' && (
            <RepeatedGlyph look="finished step">
              <ThinkingFinished size={MARK_SIZE} />
            </RepeatedGlyph>
          )}
          {mark === 'running' && (
            <ActivityIndicator size={MARK_SIZE} color={Colors.BRAND_1} accessibilityLabel="进行中" />
          )}
          {mark === 'stopped' && <PlainView style={styles.dot} />}
        </PlainView>
        {hasNext && <PlainView style={styles.connector} />}
      </PlainView>
      <PlainView style={styles.content}>
        {title !== null && <PlainText style={styles.text}>{title}</PlainText>}
        {!!liveDetail && (
          <PulsingText pulse={PULSE} isPulsing={isThinking} style={styles.text}>
            {liveDetail}
          </PulsingText>
        )}
        {!!markdown && (
          <PlainView style={styles.markdown}>
            <MarkdownComponents
              content={markdown}
              textColor={Colors.TEXT_3}
              linkColorInput={Colors.TEXT_3}
              fontSize={14}
              isVerySmallScreen={isVerySmallScreen}
              deferMermaidRender={deferMermaidRender}
            />
          </PlainView>
        )}
      </PlainView>
    </PlainView>
  );
});

const LINE_HEIGHT = ms(22);

const useStyles = createColoredStyles(Colors =>
  StyleSheet.create({
    row: {flexDirection: 'row', gap: 8},
    marks: {alignItems: 'center', width: MARK_SIZE},
    mark: {height: LINE_HEIGHT, justifyContent: 'center'},
    dot: {width: 6, height: 6, borderRadius: 3, backgroundColor: Colors.TEXT_3},
    // Through the gap below, nearly up to the next mark.
    connector: {flex: 1, width: 1, marginBottom: -8, backgroundColor: Colors.BORDER_1},
    content: {flex: 1, minWidth: 0},
    text: {fontSize: ms(14), lineHeight: LINE_HEIGHT, color: Colors.TEXT_3},
    // The next step follows as closely as after a step without markdown.
    markdown: {marginBottom: -12},
  }),
);
