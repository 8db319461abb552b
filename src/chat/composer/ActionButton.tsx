import {ArrowUp, CirclePlus, CircleX, Image as ImageIcon} from 'lucide-react-native';
import {StyleSheet, Text, View} from 'react-native';
import {keepFocus} from '@/device/repairs/keepFocus';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {colorToken, ms} from '@/ui/tokens';

const {primary, primaryDisabled, white} = colorToken.light;

export type SendButtonProps = {
  canSend: boolean;
  /** An answer is running: the button stops it. */
  isBusy: boolean;
  onPress: () => void;
};

export function SendButton({canSend, isBusy, onPress}: SendButtonProps) {
  const isDisabled = !canSend && !isBusy;
  return (
    <View {...keepFocus}>
      <GeneralPressable
        hoverType="opacity"
        disabled={isDisabled}
        disabledOpecity={1}
        style={styles.target}
        accessibilityLabel={isBusy ? '停止生成' : '发送'}
        onPress={onPress}
      >
        <View style={[styles.circle, {backgroundColor: isDisabled ? primaryDisabled : primary}]}>
          {isBusy ? <View style={styles.stop} /> : <ArrowUp size={ms(18)} strokeWidth={2.5} color={white} />}
        </View>
      </GeneralPressable>
    </View>
  );
}

export type AttachToggleProps = {isOpen: boolean; onPress: () => void};

export function AttachToggle({isOpen, onPress}: AttachToggleProps) {
  const {Colors} = useThemeContext();
  const Mark = isOpen ? CircleX : CirclePlus;
  return (
    <GeneralPressable
      hoverType="opacity"
      style={styles.target}
      accessibilityLabel={isOpen ? '收起附件菜单' : '添加附件'}
      accessibilityState={{expanded: isOpen}}
      onPress={onPress}
    >
      <Mark size={ms(26)} strokeWidth={1.5} color={Colors.TEXT_2} />
    </GeneralPressable>
  );
}

export type AttachPopoverProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  onSelect: () => void;
};

/** The same on wide layouts, where the menu is a small panel. */
export function AttachPopover({isOpen, onOpenChange, onSelect}: AttachPopoverProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={onOpenChange}
      placement="top"
      contentStyle={[styles.menu, {backgroundColor: Colors.BG_1}]}
      content={
        <GeneralPressable
          style={styles.item}
          onPress={() => {
            onOpenChange(false);
            onSelect();
          }}
        >
          <ImageIcon size={16} color={Colors.TEXT_1} />
          <Text style={[styles.itemText, {color: Colors.TEXT_1}]}>上传图片</Text>
        </GeneralPressable>
      }
    >
      <AttachToggle isOpen={isOpen} onPress={() => onOpenChange(!isOpen)} />
    </GeneralPopover>
  );
}

const styles = StyleSheet.create({
  // As large as a finger needs; the margin gives the space back to the row.
  target: {width: 44, height: 44, margin: -3, alignItems: 'center', justifyContent: 'center'},
  circle: {
    width: ms(32),
    height: ms(32),
    borderRadius: ms(16),
    alignItems: 'center',
    justifyContent: 'center',
  },
  stop: {width: ms(11), height: ms(11), borderRadius: ms(3), backgroundColor: white},
  menu: {padding: 4, borderRadius: 12, boxShadow: '0 2px 12px rgba(0, 0, 0, 0.12)'},
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 40,
    paddingHorizontal: 12,
    borderRadius: 8,
  },
  itemText: {fontSize: 14, lineHeight: 20},
});
