import {useState, type PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {breakpoints} from '@/ui/designTokens';
import {clampWidth, ResizeGrip} from '@/ui/layout/ResizeGrip';
import {useResponsive} from '@/ui/responsive';
import type {AreaId} from '../areas';

export const RAIL_WIDTH = 62;
const MAX_WIDTH = 900;
/** The page keeps a phone's width, whatever an area or a drag asks for. */
const PAGE_ROOM = 360;

export const minWidthOf = (area: AreaId) => (area === 'email' ? 640 : 330);

interface SidebarColumnProps extends PropsWithChildren {
  area: AreaId;
  isPanelShown: boolean;
  /** Draws nothing, but keeps its width for when it is back. */
  isAway: boolean;
}

/** Holds the sidebar's width by itself, so that a drag draws nothing else again. */
export function SidebarColumn({area, isPanelShown, isAway, children}: SidebarColumnProps) {
  const {Colors} = useThemeContext();
  const windowWidth = useResponsive().width;
  const minWidth = minWidthOf(area);
  const [size, setSize] = useState({area, width: minWidth});
  if (size.area !== area) setSize({area, width: minWidth});
  if (isAway) return null;

  const maxWidth = Math.min(MAX_WIDTH, windowWidth - PAGE_ROOM);
  const width = clampWidth(size.width, minWidth, maxWidth);
  return (
    <View
      role="complementary"
      aria-label="侧边栏"
      style={[styles.column, {width: isPanelShown ? width : RAIL_WIDTH, backgroundColor: Colors.BG_2}]}
    >
      {children}
      <View style={[styles.border, {backgroundColor: Colors.BORDER_1}]} />
      {isPanelShown && windowWidth >= breakpoints.desktop && (
        <ResizeGrip
          edge="right"
          hasBar={false}
          width={width}
          minWidth={minWidth}
          maxWidth={maxWidth}
          onResize={dragged => setSize({area, width: dragged})}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {flex: 1},
  // Laid over the edge: as a border it would take a pixel from the rail whenever the panel is hidden.
  border: {position: 'absolute', top: 0, right: 0, bottom: 0, width: 1, zIndex: -1},
});
