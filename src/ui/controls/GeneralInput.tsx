import {useRef, useState, type ReactNode, type RefObject} from 'react';
import {
  Keyboard,
  Pressable,
  StyleSheet,
  Text,
  TextInput,
  View,
  type TextInputInstance,
  type TextInputProps,
} from 'react-native';
import Svg, {Circle, Path} from 'react-native-svg';
import {isMobile as isPhone} from '@/core/platform';
import {getRuntimeSystemName} from '@/device/system';
import {useThemeContext} from '../ColorThemeProvider';
import {useAutoFocus} from '../layers/ModalLayer';
import {NO_OUTLINE, palette} from '../tokens';
import type {DesignedColorKey} from '../tokens';
import {useIsCompact} from '../useIsCompact';
import {FieldLabel} from './FieldLabel';
import {OtpButton, type OtpButtonProps} from './OtpButton';

export interface GeneralInputProps extends Omit<TextInputProps, 'value' | 'style' | 'ref'> {
  ref?: RefObject<TextInputInstance | null>;
  label?: string;
  value: string;
  /** "phone" puts "+86" before the field; it is never part of the value. */
  type?: 'phone' | 'normal' | 'otp' | (string & {});
  required?: boolean;
  showError?: boolean;
  errorMessage?: string;
  /** Has no effect: the error follows `showError` alone. */
  autoError?: boolean;
  center?: boolean;
  flex?: boolean;
  backgroundColor?: DesignedColorKey | (string & {});
  /** A button at the row's right end that asks for a one-time code. */
  otpConfig?: OtpButtonProps;
  /** Stands in that button's place. */
  action?: ReactNode;
  paddingVertical?: number;
  paddingHorizontal?: number;
}

export function GeneralInput({
  ref,
  label,
  value,
  type,
  required = false,
  showError = false,
  errorMessage,
  autoError: _autoError,
  onBlur,
  onFocus,
  multiline = false,
  numberOfLines,
  maxLength = 999,
  autoFocus = false,
  center = false,
  flex = false,
  backgroundColor = 'bg_3',
  otpConfig,
  action = otpConfig && <OtpButton {...otpConfig} />,
  paddingVertical = 16,
  paddingHorizontal = 16,
  ...field
}: GeneralInputProps) {
  const {Colors, getDesignedColor} = useThemeContext();
  const isCompact = useIsCompact();
  const ownRef = useRef<TextInputInstance>(null);
  const fieldRef = ref ?? ownRef;
  const focusAtOnce = useAutoFocus(fieldRef, autoFocus);
  const [isFocused, setIsFocused] = useState(false);
  const hasCounter = multiline && maxLength > 0;
  const lines = multiline ? (numberOfLines ?? 1) : 1;
  const border = showError ? 1 : 0;
  const error = errorMessage || '请检查输入内容';

  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={() => openKeyboard(fieldRef.current)}
      style={[styles.control, flex && styles.flex]}
    >
      {!!label && <FieldLabel text={label} required={required} />}
      <View
        style={[
          styles.row,
          hasCounter && styles.rowWithCounter,
          {
            backgroundColor: getDesignedColor(backgroundColor),
            // The border takes its room from the spacing, so that an error moves nothing.
            paddingVertical: paddingVertical - border,
            paddingHorizontal: paddingHorizontal - border,
            borderWidth: border,
            borderColor: Colors.RED,
          },
          // In place of the field's own, which would be a square frame inside the rounded row.
          isFocused &&
            !isPhone() && {
              outlineStyle: 'solid',
              outlineWidth: 2 - border,
              outlineColor: showError ? Colors.RED : Colors.BRAND_1,
            },
        ]}
      >
        {type === 'phone' && <Text style={[styles.prefix, {color: Colors.TEXT_1}]}>+86</Text>}
        <TextInput
          accessibilityLabel={label || field.placeholder}
          autoCapitalize="none"
          placeholderTextColor={Colors.TEXT_3}
          {...field}
          ref={fieldRef}
          value={value}
          multiline={multiline}
          numberOfLines={numberOfLines}
          maxLength={maxLength}
          autoFocus={focusAtOnce}
          onFocus={event => {
            setIsFocused(true);
            onFocus?.(event);
          }}
          onBlur={event => {
            setIsFocused(false);
            onBlur?.(event);
          }}
          style={[
            styles.field,
            {color: Colors.TEXT_1},
            !multiline && styles.flex,
            center && styles.centered,
            hasCounter && styles.fullWidth,
            lines > 1 && styles.fromTop,
            lines > 1 && isCompact && {minHeight: 20 * lines},
            !!action && {borderRightWidth: 1.5, borderColor: Colors.BORDER_1},
          ]}
        />
        {hasCounter && (
          <Text style={[styles.counter, {color: Colors.TEXT_3}]}>{`${value.length}/${maxLength}`}</Text>
        )}
        {action}
      </View>
      {showError && (
        <View style={styles.error} role="alert" aria-live="polite" collapsable={false}>
          <AlertIcon />
          <Text style={[styles.errorText, {color: Colors.RED}]}>{error}</Text>
        </View>
      )}
    </Pressable>
  );
}

/** Android's back key puts the keyboard away and leaves the focus, and a focus that is there opens no keyboard. */
export function openKeyboard(field: TextInputInstance | null) {
  if (getRuntimeSystemName() === 'android' && field?.isFocused() && !Keyboard.isVisible()) field.blur();
  field?.focus();
}

function AlertIcon() {
  return (
    <Svg width={14} height={14} viewBox="0 0 14 14" fill="none">
      <Circle cx={7} cy={7} r={5.25} stroke={palette.red} />
      <Path d="M7 4.93V7.26M7 9.04V9.045" stroke={palette.red} strokeLinecap="round" strokeLinejoin="round" />
    </Svg>
  );
}

const styles = StyleSheet.create({
  control: {gap: 8, alignSelf: 'stretch', cursor: 'auto'},
  flex: {flex: 1},
  row: {flexDirection: 'row', alignItems: 'center', gap: 8, borderRadius: 16},
  rowWithCounter: {flexDirection: 'column'},
  prefix: {fontSize: 16, fontWeight: '500', lineHeight: 20},
  // Android gives text fields an inner spacing of their own.
  field: {
    fontSize: 16,
    fontWeight: '400',
    lineHeight: 20,
    padding: 0,
    minWidth: 0,
    ...NO_OUTLINE,
  },
  centered: {textAlign: 'center'},
  fullWidth: {width: '100%'},
  fromTop: {textAlignVertical: 'top'},
  counter: {fontSize: 12, fontWeight: '400', textAlign: 'right', width: '100%'},
  error: {flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 16},
  errorText: {fontSize: 12, fontWeight: '400', flexShrink: 1},
});
