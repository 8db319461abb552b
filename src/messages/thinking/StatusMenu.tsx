import TextSelect from 'lucide-react-native/icons/text-select';
import type {ReactNode} from 'react';
import {Dimensions, Pressable, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Copy} from '@/ui/icons';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {ms} from '@/ui/tokens';

const WIDTH = 200;
const MARGIN = 8;
const ITEM_HEIGHT = 48;

export interface Point {
  x: number;
  y: number;
}

/** Beside the finger, on its left near the right edge, and always inside the screen. */
function placeMenu({x, y}: Point, window: {width: number; height: number}, height: number) {
  const isNearEdge = x > window.width - WIDTH - MARGIN;
  const left = isNearEdge ? Math.max(MARGIN, x - WIDTH) : Math.min(x, window.width - WIDTH - MARGIN);
  return {left, top: Math.max(MARGIN, Math.min(y, window.height - height - MARGIN))};
}

interface StatusMenuProps {
  /** Where the press was; null while the menu is closed. */
  point: Point | null;
  onClose: () => void;
  onCopy: () => void;
  /** Absent for messages whose text is not offered for selection. */
  onSelectText?: () => void;
}

/** What a long press on the assistant's steps offers. */
export function StatusMenu({point, onClose, onCopy, onSelectText}: StatusMenuProps) {
  const {Colors} = useThemeContext();
  const height = (onSelectText ? 2 : 1) * ITEM_HEIGHT;
  return (
    // Without an animation: the sheet that an item opens must find the menu gone.
    <ModalLayer visible={point !== null} animationType="none" onRequestClose={onClose}>
      <Pressable role="button" aria-label="关闭菜单" onPress={onClose} style={StyleSheet.absoluteFill} />
      {point && (
        <View
          role="menu"
          style={[
            styles.menu,
            {backgroundColor: Colors.BG_1},
            placeMenu(point, Dimensions.get('window'), height),
          ]}
        >
          <Item label="复制" icon={<Copy size={ms(18)} color={Colors.TEXT_1} />} onPress={onCopy} />
          {onSelectText && (
            <Item
              label="选择文字"
              icon={<TextSelect size={ms(18)} color={Colors.TEXT_1} />}
              onPress={onSelectText}
            />
          )}
        </View>
      )}
    </ModalLayer>
  );
}

function Item({label, icon, onPress}: {label: string; icon: ReactNode; onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable role="menuitem" accessibilityLabel={label} onPress={onPress} style={styles.item}>
      {icon}
      <Text style={[styles.label, {color: Colors.TEXT_1}]}>{label}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  menu: {
    position: 'absolute',
    width: WIDTH,
    borderRadius: 12,
    boxShadow: '0 4px 24px rgba(15, 17, 21, 0.16)',
  },
  item: {
    height: ITEM_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: 12,
  },
  label: {fontSize: ms(14)},
});
