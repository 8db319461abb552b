import {memo} from 'react';
import {ActivityIndicator, Animated, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ThinkingFinished} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';

const MARK_SIZE = ms(16);

interface StepRowProps {
  title: string | null;
  liveDetail?: string | null;
  markdown?: string;
  mark: 'done' | 'running' | 'stopped';
  /** A line leads on to the next row. */
  hasNext: boolean;
  detailOpacity?: Animated.Value;
  isVerySmallScreen?: boolean;
  deferMermaidRender?: boolean;
}

/** One step of the assistant's work. */
export const StepRow = memo(function StepRow({
  title,
  liveDetail,
  markdown,
  mark,
  hasNext,
  detailOpacity,
  isVerySmallScreen,
  deferMermaidRender,
}: StepRowProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.row}>
      <View style={styles.marks}>
        <View style={styles.mark}>
          {mark === 'done' && <ThinkingFinished size={MARK_SIZE} />}
          {mark === 'running' && (
            <ActivityIndicator size={MARK_SIZE} color={Colors.BRAND_1} accessibilityLabel="进行中" />
          )}
          {mark === 'stopped' && <View style={[styles.dot, {backgroundColor: Colors.TEXT_3}]} />}
        </View>
        {hasNext && <View style={[styles.connector, {backgroundColor: Colors.BORDER_1}]} />}
      </View>
      <View style={styles.content}>
        {title !== null && <Text style={[styles.text, {color: Colors.TEXT_3}]}>{title}</Text>}
        {!!liveDetail && (
          <Animated.Text style={[styles.text, {color: Colors.TEXT_3, opacity: detailOpacity}]}>
            {liveDetail}
          </Animated.Text>
        )}
        {!!markdown && (
          <View style={styles.markdown}>
            <MarkdownComponents
              content={markdown}
              textColor={Colors.TEXT_3}
              linkColorInput={Colors.TEXT_3}
              fontSize={14}
              isVerySmallScreen={isVerySmallScreen}
              deferMermaidRender={deferMermaidRender}
            />
          </View>
        )}
      </View>
    </View>
  );
});

const LINE_HEIGHT = ms(22);

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: 8},
  marks: {alignItems: 'center', width: MARK_SIZE},
  mark: {height: LINE_HEIGHT, justifyContent: 'center'},
  dot: {width: 6, height: 6, borderRadius: 3},
  // Through the gap below, nearly up to the next mark.
  connector: {flex: 1, width: 1, marginBottom: -8},
  content: {flex: 1, minWidth: 0},
  text: {fontSize: ms(14), lineHeight: LINE_HEIGHT},
  // The next step follows as closely as after a step without markdown.
  markdown: {marginBottom: -12},
});
