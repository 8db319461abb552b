import {StyleSheet, View} from 'react-native';
import {Line} from './Line';

interface PillProps {
  text: string;
  textColor: string;
  backgroundColor: string;
  dotColor?: string;
}

/** A role or a state, told by its colour at a glance. */
export function Pill({text, textColor, backgroundColor, dotColor}: PillProps) {
  return (
    <View style={[styles.pill, {backgroundColor}]}>
      {dotColor && <View style={[styles.dot, {backgroundColor: dotColor}]} />}
      <Line size={12} color={textColor} numberOfLines={1} style={styles.text}>
        {text}
      </Line>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 24,
    paddingHorizontal: 10,
    borderRadius: 12,
  },
  dot: {width: 6, height: 6, borderRadius: 3},
  text: {fontWeight: '500'},
});
