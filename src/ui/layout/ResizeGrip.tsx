import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {dragCursor} from '@/device/input/holdPointer';
import {onArrowKeys} from '@/device/input/keys';
import {useThemeContext} from '../ColorThemeProvider';
import {useDrag} from './useDrag';

const KEY_STEP = 24;

interface ResizeGripProps {
  /** The edge of its parent along which the grip lies. */
  edge: 'left' | 'right';
  width: number;
  minWidth: number;
  maxWidth: number;
  /** Told whole numbers within the limits. */
  onResize: (width: number) => void;
  /** Without its bar the grip shows only under the pointer. */
  hasBar?: boolean;
}

export const clampWidth = (width: number, minWidth: number, maxWidth: number) =>
  Math.round(Math.min(Math.max(width, minWidth), maxWidth));

/** Changes the width of its parent, by a drag or by the arrow keys. */
export function ResizeGrip({edge, width, minWidth, maxWidth, onResize, hasBar = true}: ResizeGripProps) {
  const {Colors} = useThemeContext();
  const [isHovered, setIsHovered] = useState(false);
  const move = (dx: number) => onResize(clampWidth(width + (edge === 'left' ? -dx : dx), minWidth, maxWidth));
  const drag = useDrag('col-resize', () => move);

  return (
    <View
      role="separator"
      aria-label="调整宽度"
      aria-valuenow={width}
      aria-valuemin={Math.round(minWidth)}
      aria-valuemax={Math.round(maxWidth)}
      tabIndex={0}
      onPointerEnter={() => setIsHovered(true)}
      onPointerLeave={() => setIsHovered(false)}
      style={[styles.grip, {[edge]: hasBar ? 0 : -4}, !hasBar && styles.slim, dragCursor('col-resize')]}
      {...drag}
      {...onArrowKeys(direction => move(direction * KEY_STEP))}
    >
      <View style={[hasBar ? styles.bar : styles.line, isHovered && {backgroundColor: Colors.BRAND_1}]} />
    </View>
  );
}

const styles = StyleSheet.create({
  grip: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    zIndex: 10,
    width: 10,
    alignItems: 'center',
    justifyContent: 'center',
  },
  slim: {width: 8},
  bar: {width: 4, height: 56, borderRadius: 2, backgroundColor: 'rgba(15, 17, 21, 0.14)'},
  line: {width: 2, flex: 1},
});
