import {useEffect, useMemo, useState, type PropsWithChildren} from 'react';
import {
  Animated,
  Keyboard,
  KeyboardAvoidingView,
  Pressable,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import {hiddenPageClip, useOutOfReach} from '@/device/repairs/hiddenPage';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';
import {useOwnBackStep} from '@/device/input/systemBack';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralText} from '@/ui/GeneralText';
import {useInsets} from '@/ui/useInsets';
import {CloseButton} from './CloseButton';
import type {Presence} from './useInboxService';

const SLIDE_MS = 300;
/** Leaves some backdrop to tap where there is no status bar. */
const LEAST_INSET = 24;

interface LoginSheetProps extends PropsWithChildren {
  presence: Presence;
  onClose(): void;
  onGone(): void;
}

/** Holds the page below the screen, and slides it up for the sign-in. It keeps its size: without one it draws no rows. */
export function LoginSheet({presence, onClose, onGone, children}: LoginSheetProps) {
  const {Colors} = useThemeContext();
  const {height} = useWindowDimensions();
  const insets = useInsets();
  const top = Math.max(insets.top, LEAST_INSET);
  const [progress] = useState(() => new Animated.Value(0));
  const translateY = useMemo(
    () => progress.interpolate({inputRange: [0, 1], outputRange: [height, top]}),
    [progress, height, top],
  );
  const isHidden = presence === 'hidden';
  const reach = useOutOfReach(isHidden);

  useOwnBackStep(onClose, presence === 'shown');

  useEffect(() => {
    if (presence === 'hidden') {
      progress.setValue(0);
      return;
    }
    Keyboard.dismiss();
    const toValue = presence === 'shown' ? 1 : 0;
    const slide = Animated.timing(progress, {
      toValue,
      duration: SLIDE_MS,
      useNativeDriver: HAS_NATIVE_ANIMATIONS,
    });
    slide.start(({finished}) => {
      if (finished && presence === 'leaving') onGone();
    });
    return () => slide.stop();
  }, [presence, progress, onGone]);

  return (
    <View {...reach} style={[styles.layer, hiddenPageClip, isHidden ? styles.beneath : styles.above]}>
      {!isHidden && (
        <Animated.View style={[styles.backdrop, {opacity: progress}]}>
          <Pressable aria-hidden tabIndex={-1} style={styles.fill} onPress={onClose} />
        </Animated.View>
      )}
      <Animated.View
        style={[
          styles.sheet,
          // The sheet comes to rest one inset lower, and its end lies as far below the screen's.
          {
            marginTop: top,
            paddingBottom: top + insets.bottom,
            backgroundColor: Colors.BG_1,
            transform: [{translateY}],
          },
        ]}
      >
        <View style={[styles.header, {borderColor: Colors.BORDER_1}]}>
          {!isHidden && (
            <>
              <GeneralText role="heading" content="请在下方国际站完成登录" size="16" style={styles.title} />
              <CloseButton onPress={onClose} />
            </>
          )}
        </View>
        <KeyboardAvoidingView
          behavior="padding"
          enabled={!isHidden}
          keyboardVerticalOffset={2 * top}
          style={styles.fill}
        >
          {children}
        </KeyboardAvoidingView>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {position: 'absolute', inset: 0},
  beneath: {zIndex: -9999, pointerEvents: 'none'},
  above: {zIndex: 9999, pointerEvents: 'box-none'},
  backdrop: {position: 'absolute', inset: 0, backgroundColor: 'rgba(0, 0, 0, 0.5)'},
  fill: {flex: 1},
  sheet: {
    flex: 1,
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    boxShadow: '0 -4px 16px rgba(0, 0, 0, 0.15)',
  },
  header: {
    height: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  title: {flex: 1, fontWeight: '600'},
});
