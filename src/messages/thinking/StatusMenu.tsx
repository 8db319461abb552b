import TextSelect from 'lucide-react-native/icons/text-select';
import {Dimensions, Pressable, StyleSheet, View} from 'react-native';
import {Copy} from '@/ui/icons';
import {MenuEntry, POPOVER_PANEL} from '@/ui/layers/Menu';
import {ModalLayer} from '@/ui/layers/ModalLayer';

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
  const height = (onSelectText ? 2 : 1) * ITEM_HEIGHT;
  return (
    // Without an animation: a sheet that an entry opens would come up while the menu still fades out.
    <ModalLayer visible={point !== null} animationType="none" label="选项" onRequestClose={onClose}>
      <Pressable role="button" aria-label="关闭菜单" onPress={onClose} style={StyleSheet.absoluteFill} />
      {point && (
        <View
          role="menu"
          style={[POPOVER_PANEL, styles.menu, placeMenu(point, Dimensions.get('window'), height)]}
        >
          <MenuEntry isForFinger icon={Copy} label="复制" onPress={onCopy} />
          {onSelectText && (
            <MenuEntry isForFinger icon={TextSelect} label="选择文字" onPress={onSelectText} />
          )}
        </View>
      )}
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  menu: {
    position: 'absolute',
    width: WIDTH,
  },
});
