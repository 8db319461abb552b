import {useEffect, useRef, useState, type ReactNode, type RefObject} from 'react';
import {
  StyleSheet,
  useWindowDimensions,
  View,
  type HostInstance,
  type LayoutChangeEvent,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import {FloatingLayer} from '@/device/views/FloatingLayer';
import {PopoverArrow} from '../icons';
import {useInsets} from '../useInsets';
import {Backdrop} from './Backdrop';
import {ModalLayer, useLayerPhase} from './ModalLayer';
import {arrowPosition, popoverPosition, type PopoverPlacement, type Rect, type Size} from './popoverPosition';

interface PanelLook {
  content?: ReactNode;
  placement?: PopoverPlacement;
  offset?: number;
  allowFlip?: boolean;
  /** Kept clear of the window's edges and of the system's bars. */
  safeMargin?: number;
  contentStyle?: StyleProp<ViewStyle>;
  /** Points from the panel to its anchor. */
  hasArrow?: boolean;
}

interface GeneralPopoverProps extends PanelLook {
  visible: boolean;
  /** Called with false by a press beside the panel and by the back action. */
  onOpenChange: (isOpen: boolean) => void;
  /** The anchor, drawn in its place in the screen. */
  children?: ReactNode;
  disabled?: boolean;
  /** Without a backdrop: the screen stays in use, and whoever opened the panel closes it. */
  isPassive?: boolean;
}

/** A small panel beside the control that opened it, wherever that goes while the panel is open. */
export function GeneralPopover({
  visible,
  onOpenChange,
  children,
  disabled = false,
  isPassive = false,
  ...look
}: GeneralPopoverProps) {
  const anchorRef = useRef<HostInstance>(null);
  const isShown = visible && !disabled;
  const panel = <Panel {...look} anchorRef={anchorRef} />;
  return (
    <>
      <View ref={anchorRef} collapsable={false}>
        {children}
      </View>
      {isPassive ? (
        isShown && <FloatingLayer>{panel}</FloatingLayer>
      ) : (
        <ModalLayer
          visible={isShown}
          animationType="fade"
          label="选项"
          onRequestClose={() => onOpenChange(false)}
        >
          <Backdrop testID="popover-backdrop" onPress={() => onOpenChange(false)} />
          {panel}
        </ModalLayer>
      )}
    </>
  );
}

/** Laid out unseen at each opening, and shown once both it and its anchor are measured. */
function Panel({
  anchorRef,
  content,
  placement = 'bottom',
  offset = 8,
  allowFlip = true,
  safeMargin = 12,
  contentStyle,
  hasArrow = false,
}: PanelLook & {anchorRef: RefObject<HostInstance | null>}) {
  const {width, height} = useWindowDimensions();
  const bars = useInsets();
  const anchor = useAnchorRect(anchorRef);
  const [size, setSize] = useState<Size | null>(null);

  const measure = (event: LayoutChangeEvent) => {
    const {width, height} = event.nativeEvent.layout;
    if (width > 0 && height > 0) setSize({width, height});
  };

  const room = {
    x: bars.left,
    y: bars.top,
    width: width - bars.left - bars.right,
    height: height - bars.top - bars.bottom,
  };
  const position =
    anchor && size && popoverPosition(anchor, size, room, {placement, offset, allowFlip, safeMargin});
  const arrow = hasArrow && position && arrowPosition(anchor, {...size, x: position.left, y: position.top});

  return (
    <View style={styles.layer}>
      <View
        testID="popover-panel"
        style={[styles.panel, contentStyle, position ? {...position, opacity: 1} : styles.unplaced]}
        onLayout={measure}
      >
        {content}
      </View>
      {arrow && (
        <View style={[styles.panel, arrow]}>
          <PopoverArrow />
        </View>
      )}
    </View>
  );
}

/** Where the anchor stands, looked up at every frame until the layer begins to leave. */
function useAnchorRect(anchorRef: RefObject<HostInstance | null>): Rect | null {
  const [rect, setRect] = useState<Rect | null>(null);
  const isLeaving = useLayerPhase() === 'leaving';

  useEffect(() => {
    if (isLeaving) return;
    // Compared here and not in the state's own setter, which would sometimes draw again for no news.
    let last: Rect | undefined;
    let frame = requestAnimationFrame(function follow() {
      // The position on the page, not in the window: on Android the window's begins below the status bar,
      // while the layer covers that too.
      anchorRef.current?.measure((_x, _y, width, height, x, y) => {
        const isSame = last?.x === x && last.y === y && last.width === width && last.height === height;
        if (isSame || !(width > 0 && height > 0)) return;
        last = {x, y, width, height};
        setRect(last);
      });
      frame = requestAnimationFrame(follow);
    });
    return () => cancelAnimationFrame(frame);
  }, [anchorRef, isLeaving]);

  return rect;
}

const styles = StyleSheet.create({
  layer: {...StyleSheet.absoluteFill, pointerEvents: 'box-none'},
  panel: {position: 'absolute'},
  unplaced: {top: 0, left: 0, opacity: 0},
});
