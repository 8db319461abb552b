import {Fragment, useEffect, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {bannerLabels} from '@/state/credits/discount';
import {firstMonthOf} from '@/state/credits/membership';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {hexToRgba} from '@/ui/hexToRgba';
import {ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {CouponBadge} from './CouponBadge';
import {toClockCells, useRemainingTime} from './useRemainingTime';

/** What the running offer saves, and how long it lasts. Gone once `targetTime` has passed. */
export function CountDown({targetTime}: {targetTime: number}) {
  return <Banner key={targetTime} endMs={targetTime} />;
}

function Banner({endMs}: {endMs: number}) {
  const {Colors} = useThemeContext();
  const packages = useCreditContext(credits => credits.purchasableVipInfo);
  const lowest = useCreditContext(credits => firstMonthOf(credits.account));
  const isCompact = useIsCompact();
  const [isOver, setIsOver] = useState(() => !(endMs > Date.now()));
  if (isOver) return null;

  const {reduceLabel, zheLabel} = bannerLabels(
    packages.premium_monthly_discount,
    lowest ? packages[lowest] : undefined,
  );
  const tint = (alpha: number) => hexToRgba(Colors.DISCOUNT_ORANGE, alpha);
  const plain = [styles.text, {color: Colors.TEXT_1}];
  const strong = [styles.strong, {color: Colors.DISCOUNT_ORANGE}];
  const divider = <View style={[styles.divider, {backgroundColor: tint(0.2)}]} />;
  return (
    <View style={[styles.banner, {backgroundColor: tint(0.05), borderColor: tint(0.2)}]}>
      <CouponBadge text="券" isSmall />
      <Text style={plain}>
        {reduceLabel ? '限时特惠，最高' : '限时特惠'}
        <Text style={strong}>{reduceLabel}</Text>
      </Text>
      {zheLabel && (
        <>
          {divider}
          <Text style={plain}>
            低至<Text style={strong}>{zheLabel}</Text>
          </Text>
        </>
      )}
      {/* On a narrow screen the clock has a line of its own. */}
      {!isCompact && divider}
      <View role="timer" style={styles.clock}>
        <Text style={plain}>优惠仅剩</Text>
        <Digits endMs={endMs} color={Colors.DISCOUNT_ORANGE} onEnd={setIsOver} />
      </View>
    </View>
  );
}

/** The one part that is drawn again each second. */
function Digits({endMs, color, onEnd}: {endMs: number; color: string; onEnd: (isOver: true) => void}) {
  const remaining = useRemainingTime(endMs);
  const isOver = remaining <= 0;
  useEffect(() => {
    if (isOver) onEnd(true);
  }, [isOver, onEnd]);

  const strong = [styles.text, styles.strong, {color}];
  return toClockCells(remaining).map((cell, place) => (
    <Fragment key={place}>
      {place > 0 && <Text style={strong}>:</Text>}
      <Text style={[strong, styles.cell, {backgroundColor: hexToRgba(color, 0.1)}]}>{cell}</Text>
    </Fragment>
  ));
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: ms(8),
    maxWidth: '100%',
    paddingVertical: ms(8),
    paddingHorizontal: ms(12),
    borderWidth: 1,
    borderRadius: ms(8),
  },
  text: {fontSize: ms(14), lineHeight: ms(20)},
  strong: {fontWeight: '700'},
  divider: {width: 1, height: ms(12)},
  clock: {flexDirection: 'row', alignItems: 'center', gap: ms(4)},
  cell: {
    minWidth: ms(24),
    paddingHorizontal: ms(3),
    borderRadius: ms(4),
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
});
