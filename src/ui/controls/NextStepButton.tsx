import {StyleSheet, Text, type ColorValue, type TextStyle} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';
import {ms, palette} from '../tokens';

export interface NextStepButtonProps {
  onPress: () => unknown;
  disabled?: boolean;
  text?: string;
  /** Changes the label only; the button stays pressable unless `disabled`. */
  loading?: boolean;
  loadingText?: string;
  textSize?: number;
  textWeight?: TextStyle['fontWeight'];
  textColor?: ColorValue;
  backgroundColor?: ColorValue;
  borderColor?: ColorValue;
  borderRadius?: number;
  paddingVertical?: number;
  paddingHorizontal?: number | null;
  flex?: boolean;
  testID?: string;
}

export function NextStepButton({
  onPress,
  disabled = false,
  text = '下一步',
  loading = false,
  loadingText = '发送中...',
  textSize = 16,
  textWeight = '500',
  textColor = palette.white,
  backgroundColor,
  borderColor,
  borderRadius = 16,
  paddingVertical = 16,
  paddingHorizontal = 16,
  flex = false,
  testID,
}: NextStepButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      onPress={() => onPress()}
      disabled={disabled}
      hoverType="opacity"
      aria-busy={loading || undefined}
      testID={testID}
      style={[
        styles.button,
        {
          paddingVertical: ms(paddingVertical),
          paddingHorizontal: paddingHorizontal === null ? undefined : ms(paddingHorizontal),
          borderRadius: ms(borderRadius),
          backgroundColor: backgroundColor ?? Colors.BRAND_1,
          borderWidth: borderColor ? 1 : 0,
          borderColor: borderColor ?? palette.white,
        },
        flex && styles.flex,
      ]}
    >
      <Text
        style={[
          styles.label,
          {fontSize: textSize, fontWeight: textWeight, color: textColor},
          textSize === 16 && styles.label16,
        ]}
      >
        {loading ? loadingText : text}
      </Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {alignItems: 'center', justifyContent: 'center', gap: ms(4)},
  flex: {flex: 1},
  label: {textAlign: 'center'},
  label16: {lineHeight: 20},
});
