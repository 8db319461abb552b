import {useEffect, useEffectEvent, useRef, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import Toast, {type ToastConfig, type ToastShowParams} from 'react-native-toast-message';
import {openToastHost, passToast} from '@/core/toast';
import {EVEN_LINES} from '@/device/views/evenLines';
import {colors} from '../designTokens';
import {hexToRgba} from '../hexToRgba';
import {palette} from '../tokens';
import {useInsets} from '../useInsets';

const BACKGROUNDS = {
  success: colors.semantic.success[500],
  error: colors.semantic.error[500],
  warning: colors.semantic.warning[500],
  info: colors.semantic.info[500],
};
/** Of the ground alone. Toasts stand over titles, which must not mix with their text. */
const OPACITY = 0.95;

const config: ToastConfig = Object.fromEntries(
  Object.entries(BACKGROUNDS).map(([kind, backgroundColor]) => [
    kind,
    ({text1, text2, isVisible}) => (
      // TalkBack reads live regions only; a browser goes by the role.
      <View
        style={[styles.toast, {backgroundColor: hexToRgba(backgroundColor, OPACITY)}]}
        role="alert"
        aria-live="assertive"
      >
        <ToastText text={text1} isVisible={isVisible} />
        {!!text2 && <ToastText text={text2} isVisible={isVisible} />}
      </View>
    ),
  ]),
);

const SLIDE_OUT_MS = 300;

/** A toast that has left stays mounted above the screen. Without its text nobody finds or hears it there. */
function ToastText({text, isVisible}: {text: string | undefined; isVisible: boolean}) {
  const [hasLeft, setHasLeft] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setHasLeft(!isVisible), isVisible ? 0 : SLIDE_OUT_MS);
    return () => clearTimeout(timer);
  }, [isVisible]);
  return (
    <Text {...EVEN_LINES} style={styles.text}>
      {isVisible || !hasLeft ? text : ''}
    </Text>
  );
}

/** Draws the toasts of one layer, beginning with the given one. */
export function Toasts({first, onFirstShown}: {first?: ToastShowParams; onFirstShown?: () => void}) {
  const {top} = useInsets();
  const shown = useRef<{toast: ToastShowParams; until: number} | null>(null);

  const showFirst = useEffectEvent((show: (toast: ToastShowParams) => void) => {
    if (first) show(first);
    onFirstShown?.();
  });
  useEffect(() => {
    function show(toast: ToastShowParams) {
      // Noted first: "saved" often closes its dialog at once, and the layer beneath then goes on showing what is noted
      // here.
      shown.current = {toast, until: Date.now() + (toast.visibilityTime ?? 4000)};
      Toast.show(toast);
    }
    showFirst(show);
    return openToastHost(show);
  }, []);

  // "Saved" usually appears as its dialog closes. The layer beneath shows it for the rest of its time.
  useEffect(
    () => () => {
      const {toast, until} = shown.current ?? {until: 0};
      const visibilityTime = until - Date.now();
      if (visibilityTime > 0) passToast({...toast, visibilityTime});
    },
    [],
  );

  return (
    <View style={styles.host}>
      <Toast
        config={config}
        topOffset={top + 20}
        onHide={() => {
          shown.current = null;
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  host: {...StyleSheet.absoluteFill, zIndex: 2147483647, pointerEvents: 'box-none'},
  toast: {borderRadius: 20, paddingHorizontal: 16, paddingVertical: 8, marginHorizontal: 20},
  text: {color: palette.white, fontSize: 12, lineHeight: 18, textAlign: 'center'},
});
