import type {PropsWithChildren} from 'react';
import {Animated, StyleSheet, View} from 'react-native';
import {dragCursor} from '@/device/input/holdPointer';
import {useOwnBackStep} from '@/device/input/systemBack';
import {hiddenPageClip, useOutOfReach} from '@/device/repairs/hiddenPage';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralText} from '@/ui/GeneralText';
import {useDrag} from '@/ui/layout/useDrag';
import {CloseButton} from './CloseButton';

const DRAG_HANDLE = {dataSet: {draggableHeader: true}};

interface LoginCardProps extends PropsWithChildren {
  isShown: boolean;
  /** How far the card was dragged from the middle of the window. */
  shift: Animated.ValueXY;
  onClose(): void;
}

/** Holds the page beneath the app, and shows it as a card that leaves the app around it usable. */
export function LoginCard({isShown, shift, onClose, children}: LoginCardProps) {
  const {Colors} = useThemeContext();
  const reach = useOutOfReach(!isShown);
  useOwnBackStep(onClose, isShown);
  const drag = useDrag('grabbing', () => {
    shift.extractOffset();
    return (x, y) => shift.setValue({x, y});
  });

  return (
    <View {...reach} style={[styles.layer, hiddenPageClip, isShown ? styles.above : styles.beneath]}>
      <Animated.View
        role="dialog"
        aria-label="国际站登录"
        style={[
          styles.card,
          isShown && styles.touchable,
          {backgroundColor: Colors.BG_1, transform: shift.getTranslateTransform()},
        ]}
      >
        {isShown && (
          <View
            {...drag}
            {...DRAG_HANDLE}
            style={[styles.header, dragCursor('grab'), {borderColor: Colors.BORDER_1}]}
          >
            <GeneralText role="heading" content="请在下方国际站中完成登录" size="16" style={styles.title} />
            <CloseButton onPress={onClose} />
          </View>
        )}
        <View style={styles.page}>{children}</View>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  beneath: {zIndex: -1, opacity: 0},
  above: {zIndex: 1000},
  card: {
    width: '100%',
    maxWidth: 600,
    height: '90%',
    maxHeight: 900,
    borderRadius: 16,
    overflow: 'hidden',
    boxShadow: '0 0 0 1px rgba(15, 17, 21, 0.06), 0 16px 48px rgba(15, 17, 21, 0.2)',
  },
  touchable: {pointerEvents: 'auto'},
  header: {
    height: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 20,
    borderBottomWidth: 1,
  },
  title: {flex: 1, fontWeight: '600'},
  page: {flex: 1, minHeight: 360},
});
