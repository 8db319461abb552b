import {useEffect, useEffectEvent, useRef, useState, type PropsWithChildren, type ReactNode} from 'react';
import {
  Animated,
  StyleSheet,
  Text,
  View,
  type GestureResponderEvent,
  type GestureResponderHandlers,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import {clamp} from '@/core/clamp';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';
import {GeneralPressable} from '../GeneralPressable';
import {palette} from '../tokens';

interface SwipeAction {
  label: string;
  onPress: () => void;
  backgroundColor?: string;
  textColor?: string;
}

interface SwipeableItemProps {
  /** The buttons under the row, from left to right. */
  rightActionConfigs?: SwipeAction[];
  /** Drawn in place of all buttons. */
  rightActions?: ReactNode;
  /** Presses of the two usual buttons, for rows that name no others. */
  onPin?: () => void;
  onDelete?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  /** The width of one button. */
  actionWidth?: number;
  /** The row has been opened; the function closes it again. */
  onOpen?: (close: () => void) => void;
  /** How far a finger moves before the row follows it. */
  gestureThreshold?: number;
  enableGestureLock?: boolean;
  /** The list around the row must not scroll while this is true. */
  onGestureLock?: (isLocked: boolean) => void;
}

/** A drag counts as sideways when it goes this much further across than down. */
const SIDEWAYS = 1.5;
const SPRING = {tension: 100, friction: 8, useNativeDriver: HAS_NATIVE_ANIMATIONS};

/** Tells the list, or on a web page whoever listens to the window, that the row needs the finger for itself. */
function announceLock(locked: boolean, onGestureLock: SwipeableItemProps['onGestureLock']) {
  if (onGestureLock) onGestureLock(locked);
  else if (typeof window !== 'undefined' && typeof window.dispatchEvent === 'function') {
    const detail = {locked, source: 'SwipeableItem'};
    window.dispatchEvent(new CustomEvent('swipeable-gesture-lock', {detail}));
  }
}

/** A row that slides to the left under a finger and uncovers buttons at its right edge. */
export function SwipeableItem({
  children,
  rightActionConfigs,
  rightActions,
  onPin,
  onDelete,
  containerStyle,
  contentStyle,
  actionWidth = 80,
  onOpen,
  gestureThreshold = 10,
  enableGestureLock = true,
  onGestureLock,
}: PropsWithChildren<SwipeableItemProps>) {
  const [offset] = useState(() => new Animated.Value(0));
  const [phase, setPhase] = useState<'closed' | 'dragged' | 'uncovered'>('closed');
  const start = useRef({x: 0, y: 0});
  const holdsLock = useRef(false);

  const usualActions: SwipeAction[] = [
    ...(onPin ? [{label: '置顶', onPress: onPin, backgroundColor: '#007AFF'}] : []),
    ...(onDelete ? [{label: '删除', onPress: onDelete, backgroundColor: '#FF3B30'}] : []),
  ];
  const actions = rightActionConfigs?.length ? rightActionConfigs : usualActions;
  const width = actionWidth * Math.max(actions.length, 1);

  function controlParentScroll(isLocked: boolean) {
    holdsLock.current = isLocked;
    if (enableGestureLock) announceLock(isLocked, onGestureLock);
  }

  // A list that reloads takes its rows away, and must scroll again afterwards.
  const releaseLock = useEffectEvent(() => {
    if (holdsLock.current) controlParentScroll(false);
  });
  useEffect(() => () => releaseLock(), []);

  function open() {
    // Its owner may close another row now, which lets go of the list.
    onOpen?.(close);
    controlParentScroll(true);
    setPhase('uncovered');
    Animated.spring(offset, {...SPRING, toValue: -width}).start();
  }

  function close() {
    controlParentScroll(false);
    setPhase(now => (now === 'closed' ? now : 'uncovered'));
    Animated.spring(offset, {...SPRING, toValue: 0}).start(({finished}) => {
      if (finished) setPhase('closed');
    });
  }

  const distanceOf = ({nativeEvent}: GestureResponderEvent) => ({
    x: nativeEvent.pageX - start.current.x,
    y: nativeEvent.pageY - start.current.y,
  });

  const handlers: GestureResponderHandlers = {
    onStartShouldSetResponderCapture({nativeEvent}) {
      start.current = {x: nativeEvent.pageX, y: nativeEvent.pageY};
      return false;
    },
    onMoveShouldSetResponder(event) {
      const {x, y} = distanceOf(event);
      return Math.abs(x) > gestureThreshold && Math.abs(x) > SIDEWAYS * Math.abs(y);
    },
    onResponderGrant() {
      controlParentScroll(true);
      setPhase('dragged');
      // Keeps Android's own scrolling away from the gesture.
      return true;
    },
    onResponderMove: event => offset.setValue(clamp(distanceOf(event).x, -width, 0)),
    onResponderRelease(event) {
      const {x} = distanceOf(event);
      if (x < -gestureThreshold && -x > width / 3) open();
      else close();
    },
    onResponderTerminate: close,
    onResponderReject: () => controlParentScroll(false),
  };

  return (
    <View {...handlers} style={[styles.box, containerStyle]}>
      {phase !== 'closed' && (
        <View style={[styles.actions, {width}]}>
          {rightActions ??
            actions.map(({label, onPress, backgroundColor, textColor}) => (
              <GeneralPressable
                key={label}
                hoverType="opacity"
                onPress={() => {
                  onPress();
                  close();
                }}
                style={[
                  styles.action,
                  {width: actionWidth, backgroundColor: backgroundColor ?? palette.brand_1},
                ]}
              >
                <Text style={[styles.label, {color: textColor ?? palette.white}]}>{label}</Text>
              </GeneralPressable>
            ))}
        </View>
      )}
      <Animated.View
        style={[
          styles.content,
          contentStyle,
          // A mouse that lets go of the row would click what it holds.
          {pointerEvents: phase === 'dragged' ? 'none' : 'auto', transform: [{translateX: offset}]},
        ]}
      >
        {children}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Without touchAction a browser takes the swipe for its own.
  box: {overflow: 'hidden', backgroundColor: palette.bg_2, touchAction: 'pan-y'} as ViewStyle,
  actions: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    flexDirection: 'row',
    justifyContent: 'flex-end',
  },
  action: {alignItems: 'center', justifyContent: 'center'},
  label: {fontSize: 14, fontWeight: '600'},
  content: {backgroundColor: palette.bg_2, userSelect: 'none'},
});
