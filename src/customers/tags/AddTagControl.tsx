import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LabelPlus} from '@/ui/icons';
import {ms} from '@/ui/tokens';

/** Follows a company's tags. Only where there are none does it need words. */
export function AddTagControl({hasTags, onPress}: {hasTags: boolean; onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable aria-label="标记为" hitSlop={10} onPress={onPress} style={styles.control}>
      <LabelPlus size={16} color={Colors.TEXT_2} />
      {!hasTags && <Text style={[styles.text, {color: Colors.TEXT_3}]}>标记为</Text>}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  control: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(4),
    minHeight: ms(24),
    paddingHorizontal: 4,
    borderRadius: 6,
  },
  text: {fontSize: ms(13), lineHeight: ms(20)},
});
