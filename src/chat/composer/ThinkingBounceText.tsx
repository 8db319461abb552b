import {memo, useMemo} from 'react';
import {StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle} from 'react-native';
import {Moving} from '@/device/views/Moving';
import type {Motion} from '@/device/views/Moving.types';
import {ms} from '@/ui/tokens';

const STEP_MS = 80;
const BOUNCE_MS = 440;
const PAUSE_MS = 1000;
const HEIGHT = ms(4);
/** Enough for the eye to see a curve. */
const BOUNCE_STOPS = 8;

/** Each character has a cycle of its own, all of one length, so the wave runs without a clock in the app. */
function bounce(position: number, count: number): Motion {
  const cycleMs = (count - 1) * STEP_MS + BOUNCE_MS + PAUSE_MS;
  const curve = Array.from({length: BOUNCE_STOPS + 1}, (_, stop) => {
    const part = stop / BOUNCE_STOPS;
    // A step of the pause comes first: no two stops share a moment.
    const time = (position + 1) * STEP_MS + part * BOUNCE_MS;
    return [time / cycleMs, -HEIGHT * Math.sin(part * Math.PI)] as const;
  });
  return {axis: 'y', stops: [[0, 0], ...curve, [1, 0]], cycleMs};
}

type ThinkingBounceTextProps = {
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
        // Characters repeat, their places do not; a new text has new cycles.
        <Moving key={`${text}-${position}`} motion={motion}>
          <Text aria-hidden style={textStyle}>
            {character}
          </Text>
        </Moving>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({line: {flexDirection: 'row', alignItems: 'flex-end'}});
