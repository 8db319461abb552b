import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Label} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';

export function ManageTagsButton({onPress}: {onPress?: () => void}) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  return (
    <GeneralPressable
      hitSlop={6}
      onPress={onPress}
      style={[styles.manage, {borderColor: Colors.BORDER_1, backgroundColor: Colors.BG_1}]}
    >
      <Label size={20} />
      <Text style={[styles.manageText, {fontSize: isCompact ? ms(14) : 16, color: Colors.TEXT_1}]}>
        管理标签
      </Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  manage: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(4),
    height: ms(36),
    paddingHorizontal: ms(10),
    borderWidth: 1,
    borderRadius: ms(10),
  },
  manageText: {lineHeight: ms(20)},
});
