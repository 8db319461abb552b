import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {OUTER_OUTLINE} from '@/ui/tokens';

/** A word that opens more about what it stands beside. */
export function MoreLink({text, onPress}: {text: string; onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable hoverType="opacity" hitSlop={10} onPress={onPress} style={styles.link}>
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>{text}</Text>
      <ChevronRight size={14} color={Colors.TEXT_2} />
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  link: {flexDirection: 'row', alignItems: 'center', ...OUTER_OUTLINE},
  text: {fontSize: 12, lineHeight: 18},
});
