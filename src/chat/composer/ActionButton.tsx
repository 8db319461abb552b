import ArrowUp from 'lucide-react-native/icons/arrow-up';
import CirclePlus from 'lucide-react-native/icons/circle-plus';
import CircleX from 'lucide-react-native/icons/circle-x';
import ImageIcon from 'lucide-react-native/icons/image';
import {StyleSheet, View} from 'react-native';
import {keepFocus} from '@/device/repairs/keepFocus';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {Menu, MenuEntry, POPOVER_PANEL} from '@/ui/layers/Menu';
import {colorToken, ms} from '@/ui/tokens';

const {primary, primaryDisabled, white} = colorToken.light;

type SendButtonProps = {
  canSend: boolean;
  /** An answer is running: the button stops it. */
  isBusy: boolean;
  onPress: () => void;
};

export function SendButton({canSend, isBusy, onPress}: SendButtonProps) {
  const isDisabled = !canSend && !isBusy;
  return (
    <View {...keepFocus}>
      <IconButton
        hoverType="opacity"
        disabled={isDisabled}
        disabledOpecity={1}
        style={styles.target}
        aria-label={isBusy ? '停止生成' : '发送'}
        onPress={onPress}
      >
        <View style={[styles.circle, {backgroundColor: isDisabled ? primaryDisabled : primary}]}>
          {isBusy ? <View style={styles.stop} /> : <ArrowUp size={ms(18)} strokeWidth={2.5} color={white} />}
        </View>
      </IconButton>
    </View>
  );
}

type AttachToggleProps = {isOpen: boolean; onPress: () => void};

export function AttachToggle({isOpen, onPress}: AttachToggleProps) {
  const {Colors} = useThemeContext();
  const Mark = isOpen ? CircleX : CirclePlus;
  return (
    <IconButton
      hoverType="opacity"
      style={styles.target}
      aria-label={isOpen ? '收起附件菜单' : '添加附件'}
      aria-expanded={isOpen}
      onPress={onPress}
    >
      <Mark size={ms(26)} strokeWidth={1.5} color={Colors.TEXT_2} />
    </IconButton>
  );
}

type AttachPopoverProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  onSelect: () => void;
};

/** The same on wide layouts, where the menu is a small panel. */
export function AttachPopover({isOpen, onOpenChange, onSelect}: AttachPopoverProps) {
  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={onOpenChange}
      placement="top"
      contentStyle={POPOVER_PANEL}
      content={
        <Menu>
          <MenuEntry
            icon={ImageIcon}
            label="上传图片"
            onPress={() => {
              onOpenChange(false);
              onSelect();
            }}
          />
        </Menu>
      }
    >
      <AttachToggle isOpen={isOpen} onPress={() => onOpenChange(!isOpen)} />
    </GeneralPopover>
  );
}

const styles = StyleSheet.create({
  // As large as a finger needs; the margin gives the space back to the row.
  target: {margin: -3},
  circle: {
    width: ms(32),
    height: ms(32),
    borderRadius: ms(16),
    alignItems: 'center',
    justifyContent: 'center',
  },
  stop: {width: ms(11), height: ms(11), borderRadius: ms(3), backgroundColor: white},
});
