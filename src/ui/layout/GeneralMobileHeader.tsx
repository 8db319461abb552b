import {useLayoutEffect, useRef, useState, type ComponentRef, type ReactElement, type ReactNode} from 'react';
import {
  StyleSheet,
  Text,
  View,
  type LayoutChangeEvent,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import {EVEN_LINES} from '@/device/views/evenLines';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';
import {Return} from '../icons/Return';
import {ms, palette} from '../tokens';
import {useInsets} from '../useInsets';
import {useIsPainted} from '../useIsPainted';
import {BlurViewWrapper} from './BlurViewWrapper';
import {boxOf} from './boxOf';
import {useOwnHeader} from './ownHeader';

interface GeneralMobileHeaderProps {
  title?: string;
  titleNumberOfLines?: number;
  subtitle?: ReactNode;
  showBackButton?: boolean;
  onBackPress?: () => void;
  backIcon?: ReactNode;
  leftActions?: ReactNode;
  rightActions?: ReactNode;
  /** For a header that is drawn anew with each visit: keeps the width of its sides until the next one. */
  lastSides?: LastSides;
  minHeight?: number | null;
  /** Accepted for the callers' sake: the row keeps 4 above and 8 below. */
  paddingVertical?: number | null;
  blur?: boolean;
  blurTint?: string;
  blurIntensity?: number;
  safeAreaTop?: boolean;
  style?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  /** Drawn in place of back button, title and actions. */
  customContent?: ReactNode;
  zIndex?: number;
}

/** 0 before the first visit. */
export interface LastSides {
  width: number;
}

/** On the first screen of a tab: as high as buttons of 44 make it, also without any, so that no title jumps. */
export const TAB_HEADER_HEIGHT = 56;

/** The bar at the top of a phone screen, with its title in the middle whatever stands beside it. */
export function GeneralMobileHeader({
  title = '',
  titleNumberOfLines = 1,
  subtitle,
  showBackButton = true,
  onBackPress,
  backIcon = <Return />,
  leftActions,
  rightActions,
  lastSides,
  minHeight,
  blur = true,
  blurTint = 'light',
  blurIntensity = 45,
  safeAreaTop = true,
  style,
  titleStyle,
  customContent,
  zIndex = 20,
}: GeneralMobileHeaderProps) {
  const {Colors} = useThemeContext();
  useOwnHeader();
  const {top} = useInsets();

  const row = [styles.row, {minHeight: minHeight ?? ms(70)}];

  const content = customContent ? (
    <View style={[row, style]}>{customContent}</View>
  ) : (
    <View style={style}>
      <View style={row}>
        <BetweenSides
          left={
            (showBackButton || !!leftActions) && (
              <>
                {showBackButton && (
                  <GeneralPressable
                    aria-label="返回"
                    hitSlop={6}
                    onPress={() => onBackPress?.()}
                    style={styles.backButton}
                  >
                    {backIcon}
                  </GeneralPressable>
                )}
                {leftActions}
              </>
            )
          }
          right={rightActions}
          last={lastSides}
        >
          <View style={styles.centerSlot}>
            <Text
              {...EVEN_LINES}
              role={title ? 'heading' : undefined}
              numberOfLines={titleNumberOfLines}
              ellipsizeMode="tail"
              style={[
                styles.title,
                titleNumberOfLines > 1 && styles.severalLines,
                {color: Colors.TEXT_1},
                titleStyle,
              ]}
            >
              {title}
            </Text>
            {!!subtitle && <View style={styles.subtitleWrap}>{subtitle}</View>}
          </View>
        </BetweenSides>
      </View>
    </View>
  );

  const outer: ViewStyle = {backgroundColor: 'transparent', zIndex, paddingTop: safeAreaTop ? top : 0};
  return blur ? (
    <BlurViewWrapper tint={blurTint} intensity={blurIntensity} style={outer}>
      {content}
    </BlurViewWrapper>
  ) : (
    <View style={outer}>{content}</View>
  );
}

interface BetweenSidesProps {
  left: ReactNode;
  right: ReactNode;
  last: LastSides | undefined;
  children: ReactElement;
}

/** Measures the sides by itself, so that what they hold is drawn once. */
function BetweenSides({left, right, last, children}: BetweenSidesProps) {
  const [hasLeft, hasRight] = [!!left, !!right];
  const {sideWidth, isBuilt, leftHost, rightHost} = useEqualSides(hasLeft, hasRight, last);
  const side =
    sideWidth > 0
      ? {width: sideWidth, minWidth: sideWidth, maxWidth: sideWidth}
      : (hasLeft || hasRight) && styles.unmeasured;
  return (
    <>
      <View testID="header-left" style={[styles.sideSlot, side]} collapsable={false}>
        <View {...leftHost} testID="header-left-actions" style={styles.clusterHost} collapsable={false}>
          {isBuilt && left}
        </View>
      </View>
      {children}
      <View testID="header-right" style={[styles.sideSlot, styles.sideSlotRight, side]} collapsable={false}>
        {hasRight && (
          <View {...rightHost} testID="header-right-actions" style={styles.clusterHost} collapsable={false}>
            {isBuilt && right}
          </View>
        )}
      </View>
    </>
  );
}

/**
 * The common width of both sides: that of the wider one, 0 until each present side is measured.
 * It only grows, so a button that comes and goes does not move the title. It starts anew when a side
 * appears or disappears.
 */
function useEqualSides(hasLeft: boolean, hasRight: boolean, last?: LastSides) {
  const [sideWidth, setSideWidth] = useState(last?.width ?? 0);
  const isGuessed = useRef(sideWidth > 0);
  // Where the sides' width is known from the last visit, the page below is drawn first and their buttons a frame
  // later.
  const isBuilt = useIsPainted(sideWidth === 0);
  const leftRef = useRef<ComponentRef<typeof View>>(null);
  const rightRef = useRef<ComponentRef<typeof View>>(null);
  // The latest widths, kept over a new start: a side that stays as it is reports no layout again.
  const measured = useRef<Sides>({});

  // Measured before the header is shown, so that the title never jumps to its place.
  useLayoutEffect(() => {
    // To measure now would have the whole screen laid out once more.
    if (isGuessed.current) return;
    const left = Math.ceil(boxOf(leftRef.current).width);
    const right = Math.ceil(boxOf(rightRef.current).width);
    const now = left > 0 || right > 0 ? {left, right} : measured.current;
    measured.current = {left: hasLeft ? now.left : undefined, right: hasRight ? now.right : undefined};
    setSideWidth(commonWidth(measured.current, hasLeft, hasRight));
  }, [hasLeft, hasRight]);

  const measure = (side: 'left' | 'right') => (event: LayoutChangeEvent) => {
    if (!isBuilt) return;
    measured.current[side] = Math.ceil(event.nativeEvent.layout.width);
    const width = commonWidth(measured.current, hasLeft, hasRight);
    if (width === 0) return;
    if (isGuessed.current) setSideWidth(width);
    else setSideWidth(now => Math.max(now, width));
    isGuessed.current = false;
    if (last) last.width = width;
  };
  return {
    sideWidth,
    isBuilt,
    leftHost: {ref: leftRef, onLayout: hasLeft ? measure('left') : undefined},
    rightHost: {ref: rightRef, onLayout: measure('right')},
  };
}

/** Absent until it is measured. A side may have nothing to show, and is no wider then. */
type Sides = {left?: number; right?: number};

function commonWidth({left, right}: Sides, hasLeft: boolean, hasRight: boolean) {
  const isComplete = (!hasLeft || left !== undefined) && (!hasRight || right !== undefined);
  return isComplete ? Math.max(left ?? 0, right ?? 0) : 0;
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    paddingHorizontal: ms(16),
    paddingTop: 4,
    paddingBottom: 8,
    backgroundColor: palette.bg_1,
  },
  sideSlot: {flexDirection: 'row', alignItems: 'center', flexShrink: 0, gap: ms(8)},
  // Both as wide as the title, so that it stands in the middle from the first moment.
  unmeasured: {flexGrow: 1, flexBasis: 0},
  sideSlotRight: {justifyContent: 'flex-end'},
  clusterHost: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    flexShrink: 0,
    gap: ms(8),
  },
  backButton: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    minWidth: ms(32),
    minHeight: ms(32),
    padding: ms(4),
    borderRadius: ms(16),
  },
  centerSlot: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  title: {
    width: '100%',
    paddingHorizontal: ms(4),
    fontSize: ms(16),
    lineHeight: ms(22),
    fontWeight: '600',
    textAlign: 'center',
  },
  // Browsers centre a cut line without its dots, half of which then stand beyond the text's room.
  severalLines: {paddingHorizontal: ms(8)},
  subtitleWrap: {width: '100%', alignItems: 'center', paddingHorizontal: ms(4), overflow: 'hidden'},
});
