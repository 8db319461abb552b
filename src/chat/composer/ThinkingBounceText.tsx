import {memo, useMemo} from 'react';
import {StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle} from 'react-native';
import Animated, {type CSSAnimationKeyframes} from 'react-native-reanimated';
import {ms} from '@/ui/tokens';

const STEP_MS = 80;
const RISE_MS = 220;
const PAUSE_MS = 1000;
const HEIGHT = ms(4);

/** Each character has a cycle of its own, all of one length, so the wave runs without a clock in the app. */
function bounce(position: number, count: number) {
  const cycle = (count - 1) * STEP_MS + 2 * RISE_MS + PAUSE_MS;
  const at = (time: number) => `${((100 * time) / cycle).toFixed(3)}%` as const;
  const start = position * STEP_MS;
  const low = {transform: [{translateY: 0}]};
  const animationName: CSSAnimationKeyframes = {
    '0%': low,
    [at(start)]: low,
    [at(start + RISE_MS)]: {transform: [{translateY: -HEIGHT}]},
    [at(start + 2 * RISE_MS)]: low,
    '100%': low,
  };
  return {animationName, animationDuration: cycle, animationIterationCount: 'infinite'} as const;
}

export type ThinkingBounceTextProps = {
  text: string;
  textStyle?: StyleProp<TextStyle>;
  containerStyle?: StyleProp<ViewStyle>;
};

/** A line whose characters bounce one after the other while the assistant thinks. */
export const ThinkingBounceText = memo(function ThinkingBounceText({
  text,
  textStyle,
  containerStyle,
}: ThinkingBounceTextProps) {
  const characters = useMemo(() => {
    const split = [...text];
    return split.map((character, position) => ({character, motion: bounce(position, split.length)}));
  }, [text]);
  return (
    <View accessible role="status" accessibilityLabel={text} style={[styles.line, containerStyle]}>
      {characters.map(({character, motion}, position) => (
        // oxlint-disable-next-line react/no-array-index-key -- characters repeat, their places do not
        <Animated.Text key={position} aria-hidden style={[textStyle, motion]}>
          {character}
        </Animated.Text>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({line: {flexDirection: 'row', alignItems: 'flex-end'}});
