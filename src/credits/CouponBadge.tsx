import {LinearGradient} from 'expo-linear-gradient';
import {StyleSheet, Text} from 'react-native';
import {ms, palette} from '@/ui/tokens';

/** The orange mark of the discount offer. */
export function CouponBadge({text, isSmall = false}: {text: string; isSmall?: boolean}) {
  return (
    <LinearGradient
      colors={['#FF635B', '#FF9E3D']}
      start={{x: 0, y: 0}}
      end={{x: 1, y: 0}}
      style={styles.badge}
    >
      <Text style={[styles.text, isSmall && styles.small]}>{text}</Text>
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  badge: {borderRadius: ms(4)},
  text: {
    paddingHorizontal: ms(6),
    color: palette.white,
    fontSize: ms(14),
    lineHeight: ms(24),
    fontWeight: '600',
  },
  small: {paddingHorizontal: ms(3), fontSize: ms(12), lineHeight: ms(18)},
});
