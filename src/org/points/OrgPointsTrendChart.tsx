import {StyleSheet, View, type ViewStyle} from 'react-native';
import type {OrgPointsMonth} from '@/api/organizationRecords';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {HoverPopover} from '@/ui/layers/HoverPopover';
import {Line} from '../parts/Line';
import {
  buildTrendBarHeights,
  formatAnalyticsMonthLabel,
  formatPointsAmount,
  getTrendMaxValue,
  getTrendTicks,
} from './pointsDetail';

const AREA_HEIGHT = 120;
const SCALE_WIDTH = 36;

const tickLabel = (points: number) =>
  points >= 10_000 ? `${points / 10_000}万` : formatPointsAmount(points);

/** What went out and what came in, month by month. */
export function OrgPointsTrendChart({months}: {months: readonly OrgPointsMonth[]}) {
  const {Colors} = useThemeContext();
  const maxValue = getTrendMaxValue(months);
  const consumed = {label: '消耗', barStyle: {backgroundColor: Colors.BRAND_1, opacity: 0.85}};
  // Its tint alone could hardly be told from the page.
  const credited = {
    label: '入账',
    barStyle: {backgroundColor: Colors.BRAND_10, borderColor: Colors.BRAND_6, borderWidth: 1},
  };

  return (
    <View style={styles.chart}>
      <Line role="heading" aria-level={2} isBold>
        近6个月积分趋势
      </Line>
      <View style={styles.columns}>
        {[0, ...getTrendTicks(maxValue)].map(points => (
          <ScaleLine key={points} points={points} top={AREA_HEIGHT * (1 - points / (maxValue || 1))} />
        ))}
        {months.map(month => {
          const {consumedHeight, creditedHeight} = buildTrendBarHeights(month, maxValue, AREA_HEIGHT);
          return (
            <View key={month.month} role="group" aria-label={month.month} style={styles.column}>
              <View style={styles.area}>
                <TrendBarWithTooltip {...consumed} value={month.consumed_points} height={consumedHeight} />
                <TrendBarWithTooltip {...credited} value={month.credited_points} height={creditedHeight} />
              </View>
              <Line size={12} isMuted numberOfLines={1} style={styles.month}>
                {formatAnalyticsMonthLabel(month.month)}
              </Line>
            </View>
          );
        })}
      </View>
      <View style={styles.legend}>
        {[consumed, credited].map(({label, barStyle}) => (
          <View key={label} style={styles.meaning}>
            <View style={[styles.square, barStyle]} />
            <Line size={12} isMuted>
              {label}
            </Line>
          </View>
        ))}
      </View>
    </View>
  );
}

function ScaleLine({points, top}: {points: number; top: number}) {
  const {Colors} = useThemeContext();
  return (
    <View
      aria-hidden
      style={[styles.scaleLine, {top, borderColor: Colors.BORDER_1}, points > 0 && styles.dashed]}
    >
      {points > 0 && (
        <Line size={10} isMuted style={styles.tick}>
          {tickLabel(points)}
        </Line>
      )}
    </View>
  );
}

interface TrendBarProps {
  label: string;
  value: number;
  barStyle: ViewStyle;
  height: number;
}

function TrendBarWithTooltip({label, value, barStyle, height}: TrendBarProps) {
  const {Colors} = useThemeContext();
  if (!(value > 0)) return null;
  const text = `${label} ${formatPointsAmount(value)}`;
  return (
    <HoverPopover
      placement="top"
      offset={-8}
      style={styles.share}
      contentStyle={[styles.tooltip, {backgroundColor: Colors.BG_3}]}
      content={<Line size={12}>{text}</Line>}
    >
      {/* With room above it, so that the lowest bar can still be pointed at. */}
      <View role="img" aria-label={text} tabIndex={0} style={styles.reach}>
        <View style={[styles.bar, barStyle, {height}]} />
      </View>
    </HoverPopover>
  );
}

const styles = StyleSheet.create({
  chart: {flex: 1, justifyContent: 'space-between'},
  columns: {flexDirection: 'row', gap: 12, marginLeft: SCALE_WIDTH},
  scaleLine: {position: 'absolute', left: 0, right: 0, borderTopWidth: 1},
  dashed: {borderStyle: 'dashed'},
  tick: {position: 'absolute', top: -8, left: -SCALE_WIDTH},
  column: {flex: 1, gap: 6},
  area: {height: AREA_HEIGHT, flexDirection: 'row', alignItems: 'flex-end', gap: 3},
  share: {flex: 1},
  reach: {paddingTop: 12, borderRadius: 4},
  bar: {minHeight: 2, borderTopLeftRadius: 4, borderTopRightRadius: 4},
  tooltip: {paddingHorizontal: 8, paddingVertical: 4, borderRadius: 6},
  month: {textAlign: 'center'},
  legend: {flexDirection: 'row', justifyContent: 'center', gap: 16},
  meaning: {flexDirection: 'row', alignItems: 'center', gap: 6},
  square: {width: 10, height: 10, borderRadius: 2},
});
