import type {PropsWithChildren, ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {MemberPackage} from '@/api/credits';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {runningOfferEnd} from '@/state/credits/membership';
import {formatPoints, formatPrice} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {hexToRgba} from '@/ui/hexToRgba';
import {ArrowLeftMd, FishHook} from '@/ui/icons';
import {palette} from '@/ui/tokens';
import {Coins} from '../Coins';
import {PlanBadge, PlanBenefits, PlanDescription, PointsLine, SubscribeButton, TaggedLine} from './planParts';
import type {PlanOffer} from './plans';

const TRIAL_POINTS = 500;

interface TrialCardProps {
  packageInfo: MemberPackage | undefined;
  isCurrent: boolean;
  /** Keeps the line free that the other cards have under their price. */
  hasSecondLine: boolean;
}

export function TrialCard({packageInfo, isCurrent, hasSecondLine}: TrialCardProps) {
  const {Colors} = useThemeContext();
  const isOver = useCreditContext(credits => credits.account?.member_expired);
  const quiet = [styles.text, {color: Colors.TEXT_2}];
  return (
    <PlanCardShell
      borderColor={Colors.BORDER_1}
      background={Colors.BG_2}
      footer={
        isCurrent && (
          <Text style={[styles.status, {backgroundColor: Colors.BG_3, color: Colors.TEXT_2}]}>
            {isOver ? '体验已结束' : '当前套餐'}
          </Text>
        )
      }
    >
      <PlanBadge title="限时会员体验" background={Colors.BG_3} color={Colors.TEXT_1} />
      <Text style={quiet}>限时使用</Text>
      <View style={hasSecondLine && styles.twoLines}>
        <MainPrice sign="¥ " amount="0" unit=" /月" />
      </View>
      <PointsLine>
        <FishHook size={20} />
        <Text style={quiet}>赠送</Text>
        <Text style={[styles.points, {color: Colors.BRAND_1}]}>
          {formatPoints(packageInfo?.member_points ?? TRIAL_POINTS)}
        </Text>
        <Text style={quiet}>小鱼干 · 7天试用</Text>
      </PointsLine>
      <View style={[styles.divider, {backgroundColor: Colors.BORDER_1}]} />
      <TaggedLine before="限时体验" tag="高级会员" after="全部功能" color={Colors.PINK} />
      <PlanDescription text={packageInfo?.description} color={Colors.BRAND_1} />
    </PlanCardShell>
  );
}

interface PaidCardProps {
  offer: PlanOffer;
  hasSecondLine: boolean;
  onPurchase: () => unknown;
}

export function PaidCard({offer, hasSecondLine, onPurchase}: PaidCardProps) {
  const {Colors} = useThemeContext();
  const color = Colors[offer.color];
  const isBasic = offer.tier === 1;
  const points = offer.packageInfo?.member_points;
  const quiet = [styles.text, {color: Colors.TEXT_2}];
  return (
    <PlanCardShell
      borderColor={color}
      background={Colors.BG_1}
      footer={
        offer.dueNow !== undefined && <SubscribeButton offer={offer} decimals={1} onPress={onPurchase} />
      }
    >
      <PlanBadge
        title={offer.title}
        background={isBasic ? Colors.BRAND_10 : color}
        color={isBasic ? color : undefined}
      />
      <Text style={quiet}>{offer.subtitle}</Text>
      <View style={hasSecondLine && styles.twoLines}>
        <Prices offer={offer} />
      </View>
      <PointsLine>
        <Coins fishType={isBasic ? 'double' : 'triple'} size={20} color={color} />
        <Text style={[styles.points, {color}]}>{typeof points === 'number' && formatPoints(points)}</Text>
        <Text style={quiet}>小鱼干/月</Text>
      </PointsLine>
      <View style={[styles.divider, {backgroundColor: Colors.BORDER_1}]} />
      <PlanBenefits offer={offer} Arrow={ArrowLeftMd} />
    </PlanCardShell>
  );
}

function Prices({offer}: {offer: PlanOffer}) {
  const {Colors} = useThemeContext();
  const isOfferRunning = useCreditContext(runningOfferEnd) !== undefined;
  const {tier, unit, price, listPrice, regularPrice, isReduced, hasFirstMonthPrice} = offer;
  if (price === undefined) return null;

  const isBasic = tier === 1;
  const quiet = [styles.small, {color: Colors.TEXT_2}];
  return (
    <>
      <View style={styles.priceLine}>
        <MainPrice
          sign={isBasic ? '¥ ' : '¥'}
          amount={formatPrice(price, 1)}
          unit={hasFirstMonthPrice ? '首月' : unit}
        />
        {isReduced && (
          <Text
            style={[quiet, styles.struck]}
          >{`${isBasic ? '¥' : '¥ '}${formatPrice(listPrice, 0)}${unit}`}</Text>
        )}
        {hasFirstMonthPrice && isReduced && isOfferRunning && <Coupon saving={(listPrice ?? 0) - price} />}
      </View>
      {hasFirstMonthPrice && <Text style={quiet}>{`次月起 ¥ ${formatPrice(regularPrice, 1)}`}</Text>}
    </>
  );
}

function MainPrice({sign, amount, unit}: {sign: string; amount: string; unit: string}) {
  const {Colors} = useThemeContext();
  return (
    <Text style={[styles.price, {color: Colors.TEXT_1}]}>
      {sign}
      <Text style={styles.amount}>{amount}</Text>
      <Text style={styles.unit}>{unit}</Text>
    </Text>
  );
}

function Coupon({saving}: {saving: number}) {
  const {DISCOUNT_ORANGE} = useThemeContext().Colors;
  return (
    <View style={[styles.coupon, {backgroundColor: hexToRgba(DISCOUNT_ORANGE, 0.1)}]}>
      <Text style={[styles.small, styles.couponMark, {backgroundColor: DISCOUNT_ORANGE}]}>券</Text>
      <Text style={[styles.small, {color: DISCOUNT_ORANGE}]}>{`立省 ¥ ${formatPrice(saving, 1)}`}</Text>
    </View>
  );
}

interface PlanCardShellProps {
  borderColor: string;
  background: string;
  footer: ReactNode;
}

function PlanCardShell({borderColor, background, footer, children}: PropsWithChildren<PlanCardShellProps>) {
  return (
    <View role="group" style={[styles.card, {borderColor, backgroundColor: background}]}>
      <View style={styles.content}>{children}</View>
      {footer}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {width: 372, paddingHorizontal: 24, paddingVertical: 20, gap: 16, borderWidth: 1, borderRadius: 24},
  content: {flexGrow: 1, gap: 10},
  text: {fontSize: 14, lineHeight: 20},
  small: {fontSize: 12, lineHeight: 18},
  twoLines: {minHeight: 62},
  priceLine: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8},
  price: {height: 44, fontSize: 18, lineHeight: 40, fontWeight: '700'},
  amount: {fontSize: 32},
  unit: {fontSize: 14, fontWeight: '400'},
  struck: {textDecorationLine: 'line-through'},
  coupon: {flexDirection: 'row', gap: 4, paddingRight: 6, borderRadius: 4},
  couponMark: {paddingHorizontal: 3, borderRadius: 4, color: palette.white},
  points: {fontSize: 18, lineHeight: 24, fontWeight: '700'},
  divider: {height: 1},
  status: {borderRadius: 16, fontSize: 16, lineHeight: 48, fontWeight: '600', textAlign: 'center'},
});
