import {StyleSheet, Text, View} from 'react-native';
import Svg, {Path} from 'react-native-svg';

import {palette} from '@/ui/tokens';

interface DiscountLabelProps {
  left?: number;
  top?: number;
  /** The rotation. */
  transform?: string;
  text?: string;
}

const PINK = palette.pink;

/** A small tag that its host pins over a card. */
export function DiscountLabel({
  left = 0,
  top = 0,
  transform = '-6deg',
  text = '限时优惠',
}: DiscountLabelProps) {
  return (
    <View style={[styles.tag, {left, top, transform: [{rotate: transform}]}]}>
      <Svg width={15} height={13} style={styles.tail}>
        <Path d="M3 0h12C13 7 8 11.5 0 13c3-4 4-8 3-13Z" fill={PINK} />
      </Svg>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: {
    position: 'absolute',
    height: 27,
    paddingHorizontal: 8,
    borderRadius: 8,
    backgroundColor: PINK,
    boxShadow: '0 4px 10px rgba(252, 131, 188, 0.35)',
  },
  tail: {position: 'absolute', left: 0, bottom: -10.5},
  text: {color: '#EEF3F7', fontSize: 16, lineHeight: 27, fontWeight: '700'},
});
