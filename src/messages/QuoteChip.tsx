import X from 'lucide-react-native/icons/x';
import type {ComponentType} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms, palette} from '@/ui/tokens';

export type QuoteChipProps = {
  icon: ComponentType<{size?: number; color?: string}>;
  text: string;
  label: string;
  /** Stands in a coloured bubble. */
  isInBubble?: boolean;
  onPress?: () => void;
  removeLabel?: string;
  onRemove?: () => void;
};

/** Something that a question refers to, on one line. */
export function QuoteChip({
  icon: Icon,
  text,
  label,
  isInBubble,
  onPress,
  removeLabel,
  onRemove,
}: QuoteChipProps) {
  const {Colors} = useThemeContext();
  const ink = isInBubble ? palette.white : Colors.TEXT_2;
  const bar = isInBubble ? 'rgba(255, 255, 255, 0.5)' : Colors.BORDER_1;
  return (
    <View style={[styles.chip, {backgroundColor: isInBubble ? 'rgba(255, 255, 255, 0.2)' : Colors.BG_3}]}>
      <GeneralPressable
        hoverType="opacity"
        style={styles.body}
        accessibilityLabel={label}
        disabled={!onPress}
        disabledOpecity={1}
        onPress={onPress}
      >
        <View style={[styles.bar, {backgroundColor: bar}]} />
        <View style={styles.icon}>
          <Icon size={ms(14)} color={ink} />
        </View>
        <Text numberOfLines={1} ellipsizeMode="tail" style={[styles.name, {color: ink}]}>
          {text}
        </Text>
      </GeneralPressable>
      {onRemove && (
        <GeneralPressable
          hoverType="opacity"
          style={styles.remove}
          hitSlop={8}
          accessibilityLabel={removeLabel}
          onPress={onRemove}
        >
          <X size={ms(14)} color={ink} />
        </GeneralPressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {flexDirection: 'row', alignItems: 'center', maxWidth: '100%', borderRadius: 8},
  body: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    flexShrink: 1,
    minHeight: ms(32),
    paddingHorizontal: 8,
  },
  bar: {width: 2, height: ms(14), borderRadius: 1},
  // A long name would squeeze the picture in a browser.
  icon: {flexShrink: 0},
  name: {flexShrink: 1, maxWidth: 240, fontSize: ms(13), lineHeight: ms(18)},
  remove: {alignItems: 'center', justifyContent: 'center', width: ms(32), minHeight: ms(32)},
});
