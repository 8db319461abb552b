import {StyleSheet, Text, View} from 'react-native';
import type {InterruptOption} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {FishCoin} from '@/ui/icons';
import {ms} from '@/ui/tokens';

const TAG_NAMES: Record<string, string> = {country: '国家', trade_count: '贸易次数（近一年内）'};

interface OptionButtonProps {
  option: InterruptOption;
  disabled: boolean;
  onPress: () => void;
}

/** One choice with what it costs and what is known about it. */
export function OptionButton({option, disabled, onPress}: OptionButtonProps) {
  const {Colors} = useThemeContext();
  const {label, tags} = option;
  const credit = option.credit ?? 0;
  const isPaid = credit > 0;
  const facts = tags && typeof tags === 'object' ? Object.entries(tags) : [];
  // Grey, and still to be read: whoever can't choose may want to know what there was to choose from.
  const color = disabled ? Colors.TEXT_2 : Colors.TEXT_1;
  return (
    <GeneralPressable
      // A button would keep the press from the message around it, which may be there to be picked.
      role={disabled ? 'none' : 'button'}
      disabled={disabled}
      disabledOpecity={1}
      accessibilityLabel={isPaid ? `${label}，${credit} 小鱼干` : label}
      onPress={onPress}
      style={[
        styles.option,
        {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1},
        isPaid && !disabled && {backgroundColor: Colors.BRAND_10, borderColor: Colors.BRAND_6},
      ]}
    >
      <View style={styles.line}>
        <Text style={[styles.label, {color}]}>{label}</Text>
        {isPaid && (
          <View style={styles.price}>
            <FishCoin size={ms(16)} color={disabled ? Colors.TEXT_2 : undefined} />
            <Text style={[styles.amount, {color}]}>{credit}</Text>
          </View>
        )}
      </View>
      {facts.length > 0 && (
        <View>
          {facts.map(([key, value]) => (
            <Text key={key} style={[styles.tag, {color: Colors.TEXT_2}]}>
              {`${TAG_NAMES[key] ?? key}：${value ?? '-'}`}
            </Text>
          ))}
        </View>
      )}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  option: {
    alignSelf: 'stretch',
    minHeight: 44,
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 12,
  },
  line: {flexDirection: 'row', alignItems: 'center', gap: 8},
  // A long German word breaks before it covers the price.
  label: {flex: 1, minWidth: 0, fontSize: ms(14), lineHeight: ms(20)},
  price: {flexDirection: 'row', alignItems: 'center', gap: 4},
  amount: {fontSize: ms(14), lineHeight: ms(20), fontVariant: ['tabular-nums']},
  tag: {fontSize: ms(12), lineHeight: ms(18)},
});
