import {memo, useCallback, useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import type {OrgPointsAnalytics} from '@/api/organizationRecords';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {tierOf, UNLIMITED_TIER} from '@/state/credits/membership';
import {keepFresh} from '@/state/freshness/freshness';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {Line} from '../parts/Line';
import {OrgPointsTrendChart} from './OrgPointsTrendChart';
import {formatEstimatedAvailableDays, formatPointsAmount} from './pointsDetail';

/** The balance beside the last months, or above them where there is no room. */
export const OrgPointsSummary = memo(function OrgPointsSummary({orgId}: {orgId: number}) {
  const {Colors} = useThemeContext();
  const fetchAnalytics = useOrgContext(org => org.fetchOrganizationPointsAnalytics);
  /** Null once the read has failed. */
  const [analytics, setAnalytics] = useState<OrgPointsAnalytics | null>();
  const load = useCallback(
    () => fetchAnalytics(orgId).then(answer => setAnalytics(before => answer ?? (before || null))),
    [fetchAnalytics, orgId],
  );
  useEffect(() => {
    void load();
    return keepFresh('teamFigures', load);
  }, [load]);

  const phase = analytics === null ? 'failed' : 'unread';
  const placeholder = <EmptyState phase={phase} text="暂无数据" onRetry={load} />;
  return (
    <View style={styles.summary}>
      <View style={[styles.box, styles.balance, {backgroundColor: Colors.BRAND_10}]}>
        {analytics ? <OrgPointsBalanceCard balance={analytics.balance} /> : placeholder}
      </View>
      <View style={[styles.box, styles.trend, {borderColor: Colors.BORDER_1}]}>
        {analytics ? <OrgPointsTrendChart months={analytics.trend.months} /> : placeholder}
      </View>
    </View>
  );
});

function OrgPointsBalanceCard({balance}: Pick<OrgPointsAnalytics, 'balance'>) {
  const {Colors} = useThemeContext();
  // The account is the team's. Without a limit its number ends nothing.
  const isUnlimited = useCreditContext(({account}) => tierOf(account) === UNLIMITED_TIER);
  return (
    <>
      <View style={styles.amount}>
        <Line isMuted>积分余额</Line>
        <Line size={40} color={Colors.BRAND_1} numberOfLines={1} style={styles.heavy}>
          {isUnlimited ? '不限量' : formatPointsAmount(balance.available_points)}
        </Line>
      </View>
      <View style={[styles.figures, {borderColor: Colors.BORDER_1}]}>
        <Figure label="本月消耗" value={formatPointsAmount(balance.month_consumed_points)} />
        <Figure
          label="预计可用"
          value={isUnlimited ? '不限' : formatEstimatedAvailableDays(balance.estimated_available_days)}
        />
      </View>
    </>
  );
}

function Figure({label, value}: {label: string; value: string}) {
  return (
    <View style={styles.figure}>
      <Line size={12} isMuted>
        {label}
      </Line>
      <Line size={20} isBold numberOfLines={1}>
        {value}
      </Line>
    </View>
  );
}

const styles = StyleSheet.create({
  summary: {flexDirection: 'row', flexWrap: 'wrap', columnGap: 20, rowGap: 12},
  box: {flexShrink: 1, paddingHorizontal: 24, paddingVertical: 16, borderRadius: 12},
  // Beside the chart it leaves all spare room to that; on a line of its own it fills the line.
  balance: {flexBasis: 320, flexGrow: 1, minHeight: 184},
  // As high without its chart as with it, so that nothing below jumps.
  trend: {flexBasis: 480, flexGrow: 10_000, height: 236, borderWidth: 1},
  amount: {flexGrow: 1, justifyContent: 'center', paddingBottom: 8},
  heavy: {fontWeight: '700', letterSpacing: -0.5},
  figures: {flexDirection: 'row', gap: 16, paddingTop: 14, paddingBottom: 4, borderTopWidth: 1},
  figure: {flex: 1, gap: 2},
});
