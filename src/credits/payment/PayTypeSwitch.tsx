import {useEffect, useState} from 'react';
import {Animated, Easing, StyleSheet, Text, View} from 'react-native';
import type {PayType} from '@/api/credits';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {AliPay, WechatPay} from '@/ui/icons';

const PAY_TYPES = [
  {type: 'alipay', label: '支付宝', Mark: AliPay},
  {type: 'wechat', label: '微信支付', Mark: WechatPay},
] as const;

interface PayTypeSwitchProps {
  value: PayType;
  onChange: (type: PayType) => void;
  disabled: boolean;
}

export function PayTypeSwitch({value, onChange, disabled}: PayTypeSwitchProps) {
  const {Colors} = useThemeContext();
  const place = value === 'alipay' ? 0 : 1;
  const [slide] = useState(() => new Animated.Value(place));
  useEffect(() => {
    Animated.timing(slide, {
      toValue: place,
      duration: 220,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start();
  }, [place, slide]);
  const left = slide.interpolate({inputRange: [0, 1], outputRange: ['0%', '50%']});

  return (
    <View role="radiogroup" aria-label="支付方式" style={[styles.track, {backgroundColor: Colors.BG_3}]}>
      <Animated.View style={[styles.slider, {left, backgroundColor: Colors.BRAND_1}]} />
      {PAY_TYPES.map(({type, label, Mark}) => (
        <GeneralPressable
          key={type}
          role="radio"
          aria-checked={type === value}
          disabled={disabled}
          disabledOpecity={1}
          onPress={() => onChange(type)}
          style={styles.option}
        >
          <View style={[styles.mark, {backgroundColor: Colors.BG_1}]}>
            <Mark size={18} />
          </View>
          <Text style={[styles.label, {color: type === value ? Colors.BG_1 : Colors.TEXT_1}]}>{label}</Text>
        </GeneralPressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  track: {width: 320, maxWidth: '100%', height: 44, flexDirection: 'row', borderRadius: 12},
  slider: {position: 'absolute', top: 0, bottom: 0, width: '50%', borderRadius: 12},
  option: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: 12,
  },
  mark: {padding: 2, borderRadius: 6},
  label: {fontSize: 14, lineHeight: 20, fontWeight: '600'},
});
