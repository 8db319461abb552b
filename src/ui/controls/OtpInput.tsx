import {useEffect, useRef, useState} from 'react';
import {Animated, StyleSheet, Text, TextInput, View, type TextInputInstance} from 'react-native';
import {codeDigits} from '@/core/text';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';
import {useThemeContext} from '../ColorThemeProvider';
import {useAutoFocus} from '../layers/ModalLayer';
import {NO_OUTLINE} from '../tokens';

const LENGTH = 6;
const FADE_MS = 500;

interface OtpInputProps {
  value: string;
  /** Called with the digits that the field holds, six at the most. */
  onChangeText: (text: string) => void;
  /** One digit more than a full code begins a new one. Otherwise it is a slip. */
  startsAnew?: boolean;
}

/** What was put in before, behind or between the digits; all of them where it took their place. */
function addedTo(before: string, digits: string): string {
  const count = digits.length - before.length;
  const start = [...digits].findIndex((digit, place) => digit !== before[place]);
  const isAdded = count > 0 && digits.slice(start + count) === before.slice(start);
  return isAdded ? digits.slice(start, start + count) : digits;
}

/** Six boxes for a one-time code, typed into one invisible field that lies over them. */
export function OtpInput({value, onChangeText, startsAnew = false}: OtpInputProps) {
  const {Colors} = useThemeContext();
  const fieldRef = useRef<TextInputInstance>(null);
  const focusAtOnce = useAutoFocus(fieldRef, true);
  const [isFocused, setIsFocused] = useState(false);

  /**
   * The field itself sets no limit. It would cut a pasted "123 456", or a whole message with the code in it,
   * before the digits are picked out.
   */
  function takeText(text: string) {
    const digits = codeDigits(text, value);
    const added = addedTo(value, digits);
    const isFull = value.length === LENGTH;
    // A pasted code counts alone, wherever the hidden caret stood.
    const isNew = added.length >= LENGTH || (isFull && startsAnew);
    if (isFull && !isNew && added !== digits) return;
    const code = (isNew ? added : digits).slice(0, LENGTH);
    if (code !== value) onChangeText(code);
  }

  return (
    <View style={styles.control}>
      <View style={styles.boxes} aria-hidden>
        {Array.from({length: LENGTH}, (_, index) => {
          const isActive = value.length === index;
          return (
            <View
              key={index}
              style={[
                styles.box,
                {backgroundColor: Colors.BG_3},
                isActive && {borderWidth: 2, borderColor: Colors.BRAND_1},
              ]}
            >
              {index < value.length && (
                <Text style={[styles.digit, {color: Colors.TEXT_1}]}>{value[index]}</Text>
              )}
              {isActive && isFocused && <Cursor color={Colors.TEXT_2} />}
            </View>
          );
        })}
      </View>
      <TextInput
        ref={fieldRef}
        accessibilityLabel="验证码"
        value={value}
        onChangeText={takeText}
        keyboardType="number-pad"
        textContentType="oneTimeCode"
        autoComplete="one-time-code"
        returnKeyType="done"
        autoFocus={focusAtOnce}
        // Only for a code that is there when the focus comes. A browser selects a moment later, and Android at
        // the next layout of a focused field: the digits typed until then would be replaced.
        selectTextOnFocus={!isFocused && value !== ''}
        caretHidden
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={styles.field}
      />
    </View>
  );
}

/** Blinks for as long as it is there; every box has its own. */
function Cursor({color}: {color: string}) {
  const [opacity] = useState(() => new Animated.Value(1));
  useEffect(() => {
    const fadeTo = (toValue: number) =>
      Animated.timing(opacity, {
        toValue,
        duration: FADE_MS,
        useNativeDriver: HAS_NATIVE_ANIMATIONS,
      });
    const blink = Animated.loop(Animated.sequence([fadeTo(0), fadeTo(1)]));
    blink.start();
    return () => blink.stop();
  }, [opacity]);
  return <Animated.View style={[styles.cursor, {backgroundColor: color, opacity}]} />;
}

const styles = StyleSheet.create({
  control: {height: 48, width: '100%'},
  boxes: {flex: 1, flexDirection: 'row', justifyContent: 'space-between', gap: 4},
  // Narrower where the screen has no room for six of them.
  box: {
    width: 48,
    flexShrink: 1,
    height: 48,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  digit: {fontSize: 20, fontWeight: '400'},
  cursor: {width: 2, height: 16, borderRadius: 1},
  field: {
    ...StyleSheet.absoluteFill,
    // Not 0: iOS gives no touches to a view that cannot be seen at all, and TalkBack passes it over.
    opacity: 0.011,
    color: 'transparent',
    // Nobody sees the size, but a browser on a phone zooms in on a field with small text.
    fontSize: 16,
    ...NO_OUTLINE,
  },
});
