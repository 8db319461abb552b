import {StyleSheet, Text, View} from 'react-native';
import {HAS_MONTHLY_PRICES, type PlanType} from '@/state/credits/membership';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

export type SegmentKey = PlanType | 'extraPackage';

interface Segment {
  key: SegmentKey;
  label: string;
  tag?: string;
  isOrange?: boolean;
}

const YEARLY: Segment = {key: 'yearly', label: '按年购买', tag: '8.2折起'};
const SINGLE_MONTH: Segment = {key: 'single_month', label: '单月购买'};
const EXTRA_PACKAGE: Segment = {key: 'extraPackage', label: '加量包'};

function planSegments(isOfferRunning: boolean): Segment[] {
  if (!HAS_MONTHLY_PRICES) return [SINGLE_MONTH, YEARLY];
  const tag = isOfferRunning ? '3.9折起' : '8.5折起';
  return [{key: 'monthly', label: '连续包月', tag, isOrange: isOfferRunning}, YEARLY, SINGLE_MONTH];
}

interface PlanTypeSwitchProps {
  value: SegmentKey;
  onChange: (key: SegmentKey) => void;
  isOfferRunning: boolean;
  /** There the extra points have a segment of their own. */
  isCompact: boolean;
}

export function PlanTypeSwitch({value, onChange, isOfferRunning, isCompact}: PlanTypeSwitchProps) {
  const {Colors} = useThemeContext();
  const segments = [...planSegments(isOfferRunning), ...(isCompact ? [EXTRA_PACKAGE] : [])];
  return (
    <View role="tablist" style={[styles.track, {backgroundColor: Colors.BG_3}]}>
      {segments.map(({key, label, tag, isOrange}) => (
        <GeneralPressable
          key={key}
          role="tab"
          aria-selected={key === value}
          onPress={() => onChange(key)}
          style={[
            styles.segment,
            !isCompact && styles.wide,
            key === value && [styles.chosen, {backgroundColor: Colors.BG_1}],
          ]}
        >
          <Text style={[styles.label, {color: Colors.TEXT_1}, key === value && styles.bold]}>{label}</Text>
          {!!tag && (
            <Text
              style={[
                isCompact ? styles.smallTag : styles.label,
                styles.bold,
                {color: isOrange ? Colors.DISCOUNT_ORANGE : Colors.BRAND_1},
              ]}
            >
              {tag}
            </Text>
          )}
        </GeneralPressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  track: {flexDirection: 'row', padding: 4, borderRadius: 99},
  segment: {flex: 1, height: 42, alignItems: 'center', justifyContent: 'center', borderRadius: 99},
  wide: {height: 38, flexDirection: 'row', gap: 6},
  chosen: {boxShadow: '0 1px 4px rgba(0, 0, 0, 0.1)'},
  label: {fontSize: 14, lineHeight: 20},
  smallTag: {fontSize: 10, lineHeight: 13},
  bold: {fontWeight: '600'},
});
