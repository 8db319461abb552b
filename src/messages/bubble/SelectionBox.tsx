import Check from 'lucide-react-native/icons/check';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {palette} from '@/ui/tokens';

export function SelectionBox({isSelected}: {isSelected: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <View
      style={[
        styles.box,
        isSelected
          ? {backgroundColor: Colors.BRAND_1, borderColor: Colors.BRAND_1}
          : {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_2},
      ]}
    >
      {isSelected && <Check size={14} strokeWidth={3} color={palette.white} />}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 20,
    height: 20,
    borderWidth: 1,
    borderRadius: 6,
  },
});
