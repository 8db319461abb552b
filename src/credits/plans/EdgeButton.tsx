import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {StyleSheet} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

interface EdgeButtonProps {
  size: number;
  /** From the row's edge. */
  inset: number;
  isAtStart: boolean;
  onPress: () => void;
}

/** Lies over a row of plans, at the edge behind which there are more. */
export function EdgeButton({size, inset, isAtStart, onPress}: EdgeButtonProps) {
  const {Colors} = useThemeContext();
  const EdgeScrollIcon = isAtStart ? ChevronRight : ChevronLeft;
  return (
    <GeneralPressable
      aria-label={isAtStart ? '向右查看套餐' : '向左查看套餐'}
      hoverType="opacity"
      hitSlop={10}
      onPress={onPress}
      style={[
        styles.button,
        {width: size, height: size, [isAtStart ? 'right' : 'left']: inset, backgroundColor: Colors.TEXT_3},
      ]}
    >
      <EdgeScrollIcon size={Math.max(16, size / 2)} color={Colors.BG_1} />
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {position: 'absolute', borderRadius: 99, alignItems: 'center', justifyContent: 'center'},
});
