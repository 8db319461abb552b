import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {useCallback, useEffect, useRef, useState, type ComponentRef} from 'react';
import {
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type ScrollViewInstance,
  type ScrollViewProps,
} from 'react-native';
import {clamp} from '@/core/clamp';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';
import {followPosition} from './pinTicker';

const SCROLL_EDGE_TOLERANCE = 2;
const SCROLL_BUTTON_SIZE = 48;
const DISC_SIZE = 36;
/** How far the disc hangs over the edge of a scroller within a text: as much less of its words lie under it. */
const DISC_OVERHANG = 12;

interface GeneralHorizontalScrollViewProps extends Omit<ScrollViewProps, 'horizontal'> {
  /** How far a step button goes, as a part of the visible width. */
  scrollStepRatio?: number;
  /** The same in layout units; goes before the ratio. */
  scrollStepPx?: number | null;
  hideScrollButtons?: boolean;
  /** True: the buttons keep to a line of the window; false: to the scroller's own middle. */
  stickyButtons?: boolean;
  /** Where the buttons' top edge stands in the window; the middle when absent. */
  stickyTop?: number | null;
  scrollEnabled?: boolean;
}

const START = {contentWidth: 0, containerWidth: 0, scrollX: 0};

const maxScroll = ({contentWidth, containerWidth}: typeof START) =>
  Math.max(contentWidth - containerWidth, 0);

/** A wide thing to scroll through, with a round button at each edge that hides more of it. */
export function GeneralHorizontalScrollView({
  scrollStepRatio = 0.7,
  scrollStepPx,
  hideScrollButtons = false,
  stickyButtons = true,
  stickyTop,
  scrollEnabled = true,
  style,
  onScroll,
  onLayout,
  onContentSizeChange,
  ...rest
}: GeneralHorizontalScrollViewProps) {
  const scrollRef = useRef<ScrollViewInstance>(null);
  const [scroll, setScroll] = useState(START);

  useEffect(() => {
    if (!scrollEnabled) scrollRef.current?.scrollTo({x: 0, animated: false});
  }, [scrollEnabled]);
  if (!scrollEnabled && scroll.scrollX > 0) setScroll({...scroll, scrollX: 0});

  const hasButtons =
    !hideScrollButtons &&
    scrollEnabled &&
    scroll.containerWidth > 0 &&
    maxScroll(scroll) > SCROLL_EDGE_TOLERANCE;
  const hasLeft = hasButtons && scroll.scrollX > SCROLL_EDGE_TOLERANCE;
  const hasRight = hasButtons && scroll.scrollX < maxScroll(scroll) - SCROLL_EDGE_TOLERANCE;

  const {wrapperRef, pinOffset, measurePin} = usePin(stickyButtons, stickyTop, hasLeft || hasRight);

  const step = (direction: -1 | 1) => {
    const distance = scrollStepPx ?? scroll.containerWidth * scrollStepRatio;
    const target = clamp(scroll.scrollX + direction * distance, 0, maxScroll(scroll));
    scrollRef.current?.scrollTo({x: target, animated: true});
    setScroll(now => ({...now, scrollX: clamp(target, 0, maxScroll(now))}));
  };

  return (
    <View ref={wrapperRef} collapsable={false} style={styles.wrapper} onLayout={measurePin}>
      <ScrollView
        {...rest}
        ref={scrollRef}
        horizontal
        scrollEnabled={scrollEnabled}
        scrollEventThrottle={16}
        style={[styles.scrollView, style]}
        onScroll={event => {
          const {x} = event.nativeEvent.contentOffset;
          setScroll(now => {
            const scrollX = clamp(x, 0, maxScroll(now));
            return scrollX === now.scrollX ? now : {...now, scrollX};
          });
          onScroll?.(event);
        }}
        onLayout={event => {
          const containerWidth = event.nativeEvent.layout.width;
          setScroll(now => withWidths(now, {containerWidth}));
          onLayout?.(event);
        }}
        onContentSizeChange={(contentWidth, height) => {
          setScroll(now => withWidths(now, {contentWidth}));
          onContentSizeChange?.(contentWidth, height);
          measurePin();
        }}
      />
      <View
        testID="scroll-buttons"
        style={stickyButtons ? [styles.viewportPinOverlay, {top: pinOffset}] : styles.legacyButtonOverlay}
      >
        {hasLeft && <StepButton direction="left" isPinned={stickyButtons} onPress={() => step(-1)} />}
        {hasRight && <StepButton direction="right" isPinned={stickyButtons} onPress={() => step(1)} />}
      </View>
    </View>
  );
}

function withWidths(now: typeof START, widths: Partial<typeof START>) {
  const next = {...now, ...widths};
  return {...next, scrollX: Math.min(next.scrollX, maxScroll(next))};
}

/** How far down in the scroller its buttons stand, so that they keep to their line of the window. */
function usePin(isPinned: boolean, stickyTop: number | null | undefined, isShown: boolean) {
  const wrapperRef = useRef<ComponentRef<typeof View>>(null);
  const {height: windowHeight} = useWindowDimensions();
  const [pinOffset, setPinOffset] = useState(0);
  const top = stickyTop ?? Math.max(0, windowHeight / 2 - SCROLL_BUTTON_SIZE / 2);

  const measure = useCallback((report: (y: number, height: number) => void) => {
    wrapperRef.current?.measureInWindow((_x, y, _width, height) => report(y, height));
  }, []);
  const take = useCallback(
    (y: number, height: number) => setPinOffset(clamp(top - y, 0, height - SCROLL_BUTTON_SIZE)),
    [top],
  );

  useEffect(() => {
    if (!isPinned || !isShown) return;
    return followPosition({measure, getWindowHeight: () => windowHeight, onMeasured: take});
  }, [isPinned, isShown, measure, take, windowHeight]);

  const measurePin = () => {
    if (isPinned) measure(take);
  };
  return {wrapperRef, pinOffset, measurePin};
}

interface StepButtonProps {
  direction: 'left' | 'right';
  isPinned: boolean;
  onPress: () => void;
}

function StepButton({direction, isPinned, onPress}: StepButtonProps) {
  const {Colors} = useThemeContext();
  const Chevron = direction === 'left' ? ChevronLeft : ChevronRight;
  return (
    <GeneralPressable
      aria-label={direction === 'left' ? '向左滚动' : '向右滚动'}
      hoverType="opacity"
      onPress={onPress}
      style={[
        styles.scrollButton,
        isPinned ? styles.scrollButtonPinned : styles.scrollButtonLegacy,
        direction === 'left' ? styles.scrollButtonLeft : styles.scrollButtonRight,
      ]}
    >
      <View
        style={[
          styles.disc,
          {[direction]: isPinned ? -DISC_OVERHANG : (SCROLL_BUTTON_SIZE - DISC_SIZE) / 2},
          {backgroundColor: Colors.BG_1, shadowColor: Colors.BG_MODAL},
        ]}
      >
        <View style={[styles.tint, {backgroundColor: Colors.TEXT_3}]}>
          <Chevron size={24} color={Colors.BG_1} />
        </View>
      </View>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  wrapper: {position: 'relative', alignSelf: 'stretch', pointerEvents: 'box-none'},
  scrollView: {flexGrow: 0, alignSelf: 'stretch', zIndex: 0},
  viewportPinOverlay: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: SCROLL_BUTTON_SIZE,
    zIndex: 2,
    pointerEvents: 'box-none',
  },
  legacyButtonOverlay: {...StyleSheet.absoluteFill, zIndex: 2, pointerEvents: 'box-none'},
  scrollButton: {
    position: 'absolute',
    width: SCROLL_BUTTON_SIZE,
    height: SCROLL_BUTTON_SIZE,
    borderRadius: SCROLL_BUTTON_SIZE / 2,
    justifyContent: 'center',
    zIndex: 2,
  },
  scrollButtonPinned: {top: 0},
  scrollButtonLegacy: {top: '50%', marginTop: -SCROLL_BUTTON_SIZE / 2},
  scrollButtonLeft: {left: 0},
  scrollButtonRight: {right: 0},
  // Without `elevation`: Android's own shadow would show through the disc as a dark blot.
  disc: {
    position: 'absolute',
    width: DISC_SIZE,
    height: DISC_SIZE,
    borderRadius: DISC_SIZE / 2,
    shadowOpacity: 0.18,
    shadowRadius: 12,
    shadowOffset: {width: 0, height: 2},
  },
  // The disc's white keeps the words beneath from showing through.
  tint: {flex: 1, borderRadius: DISC_SIZE / 2, alignItems: 'center', justifyContent: 'center'},
});
