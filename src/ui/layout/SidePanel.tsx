import {useState, type PropsWithChildren} from 'react';
import {Animated, StyleSheet, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {palette} from '../tokens';
import {useOpenness} from '../useOpenness';
import {clampWidth, ResizeGrip} from './ResizeGrip';

interface SidePanelProps {
  visible: boolean;
  /** What a screen reader calls the panel. */
  label: string;
  /** Holds until the user drags the panel's edge. */
  firstWidth: number;
  minWidth: number;
  maxWidth: number;
  closeMs?: number;
  /** The panel has slid out of sight, and its content is gone. */
  onHidden?: () => void;
}

/**
 * A panel that slides in at the right end of a row. The width is its own state,
 * so a drag draws neither its content nor its neighbours again.
 */
export function SidePanel({
  visible,
  label,
  firstWidth,
  minWidth,
  maxWidth,
  closeMs = 250,
  onHidden,
  children,
}: PropsWithChildren<SidePanelProps>) {
  const {Colors} = useThemeContext();
  const [chosenWidth, setPanelWidth] = useState<number>();
  const width = clampWidth(chosenWidth ?? firstWidth, minWidth, maxWidth);

  const {openness, isPresent} = useOpenness(visible, {closeMs, isStill: true, onClosed: onHidden});

  if (!isPresent) return null;
  return (
    <Animated.View
      role="complementary"
      aria-label={label}
      style={[styles.room, {width: Animated.multiply(openness, width)}, !visible && styles.leaving]}
    >
      {/* Keeps its width while the room around it grows, so that no line of the content breaks anew. */}
      <View style={[styles.panel, {width, borderColor: Colors.BORDER_1}]}>
        {children}
        {minWidth < maxWidth && (
          <ResizeGrip
            edge="left"
            width={width}
            minWidth={minWidth}
            maxWidth={maxWidth}
            onResize={setPanelWidth}
          />
        )}
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  room: {flexShrink: 0, overflow: 'hidden'},
  leaving: {pointerEvents: 'none'},
  panel: {flex: 1, borderLeftWidth: 1, backgroundColor: palette.bg_1},
});
