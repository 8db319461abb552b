import X from 'lucide-react-native/icons/x';
import {StyleSheet, Text, View} from 'react-native';
import {useOwnBackStep} from '@/device/input/systemBack';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';

export function EndBatchButton({onPress}: {onPress?: () => void}) {
  const {Colors} = useThemeContext();
  useOwnBackStep(() => onPress?.(), useIsInFront());
  return (
    <GeneralPressable hoverType="opacity" hitSlop={10} onPress={onPress} style={styles.endBatch}>
      <View style={styles.cross}>
        <X size={14} color={Colors.TEXT_1} />
      </View>
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>退出批量操作</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  endBatch: {flexDirection: 'row', alignItems: 'center', gap: ms(4), minHeight: ms(32)},
  cross: {width: 20, height: 20, alignItems: 'center', justifyContent: 'center'},
  text: {fontSize: ms(14), lineHeight: ms(20)},
});
