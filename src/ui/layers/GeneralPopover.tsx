import {useCallback, useEffect, useRef, useState, type ComponentRef, type ReactNode} from 'react';
import {
  Pressable,
  StyleSheet,
  useWindowDimensions,
  View,
  type LayoutChangeEvent,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import {ModalLayer} from './ModalLayer';
import {PopoverArrow} from '../icons';
import {arrowPosition, popoverPosition, type PopoverPlacement, type Rect, type Size} from './popoverPosition';
import {FloatingLayer} from '@/device/views/FloatingLayer';

interface GeneralPopoverProps {
  visible: boolean;
  /** Called with false by a press beside the panel and by the back action. */
  onOpenChange: (isOpen: boolean) => void;
  /** The anchor, drawn in its place in the screen. */
  children?: ReactNode;
  /** The panel's content. */
  content?: ReactNode;
  placement?: PopoverPlacement;
  offset?: number;
  allowFlip?: boolean;
  disabled?: boolean;
  safeMargin?: number;
  contentStyle?: StyleProp<ViewStyle>;
  /** Points from the panel to its anchor. */
  hasArrow?: boolean;
  /** Without a backdrop: the screen stays in use, and whoever opened the panel closes it. */
  isPassive?: boolean;
}

/** A small panel beside the control that opened it, wherever that goes while the panel is open. */
export function GeneralPopover({
  visible,
  onOpenChange,
  children,
  content,
  placement = 'bottom',
  offset = 8,
  allowFlip = true,
  disabled = false,
  safeMargin = 12,
  contentStyle,
  hasArrow = false,
  isPassive = false,
}: GeneralPopoverProps) {
  const anchorRef = useRef<ComponentRef<typeof View>>(null);
  const {width, height} = useWindowDimensions();
  const [anchor, setAnchor] = useState<Rect | null>(null);
  // Kept while closed: a panel that opens again on its way out is not laid out anew.
  const [panel, setPanel] = useState<Size | null>(null);

  // Compared here and not in the state's own setter, which would sometimes draw again for no news.
  const latest = useRef<Rect | null>(null);
  const measureAnchor = useCallback(() => {
    // The position on the page, not in the window: on Android the window's begins below the status bar,
    // while the layer covers that too.
    anchorRef.current?.measure((_x, _y, width, height, x, y) => {
      const last = latest.current;
      const isSame = last?.x === x && last.y === y && last.width === width && last.height === height;
      if (isSame || !(width > 0 && height > 0)) return;
      latest.current = {x, y, width, height};
      setAnchor(latest.current);
    });
  }, []);

  useEffect(() => {
    if (!visible) return;
    let frame = requestAnimationFrame(function follow() {
      measureAnchor();
      frame = requestAnimationFrame(follow);
    });
    return () => cancelAnimationFrame(frame);
  }, [visible, measureAnchor]);

  const measurePanel = (event: LayoutChangeEvent) => {
    const {width, height} = event.nativeEvent.layout;
    if (!(width > 0 && height > 0)) return;
    setPanel(now => (now && now.width === width && now.height === height ? now : {width, height}));
  };

  const position =
    anchor && panel
      ? {
          ...popoverPosition(anchor, panel, {width, height}, {placement, offset, allowFlip, safeMargin}),
          opacity: 1,
        }
      : {top: 0, left: 0, opacity: 0};
  const arrow =
    hasArrow && anchor && panel && arrowPosition(anchor, {...panel, x: position.left, y: position.top});

  const isShown = visible && !disabled;
  const layer = (
    <View style={styles.layer}>
      <View testID="popover-panel" style={[styles.panel, contentStyle, position]} onLayout={measurePanel}>
        {content}
      </View>
      {arrow && (
        <View style={[styles.panel, arrow]}>
          <PopoverArrow />
        </View>
      )}
    </View>
  );

  return (
    <>
      <View ref={anchorRef} collapsable={false} onLayout={visible ? measureAnchor : undefined}>
        {children}
      </View>
      {isPassive ? (
        isShown && <FloatingLayer>{layer}</FloatingLayer>
      ) : (
        <ModalLayer visible={isShown} animationType="fade" onRequestClose={() => onOpenChange(false)}>
          <Pressable
            testID="popover-backdrop"
            accessible={false}
            tabIndex={-1}
            style={styles.beside}
            onPress={() => onOpenChange(false)}
          />
          {layer}
        </ModalLayer>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  beside: {...StyleSheet.absoluteFill, cursor: 'auto'},
  layer: {...StyleSheet.absoluteFill, pointerEvents: 'box-none'},
  panel: {position: 'absolute'},
});
