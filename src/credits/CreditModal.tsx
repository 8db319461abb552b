import {useEffect, useState} from 'react';
import {Image, ScrollView, StyleSheet, useWindowDimensions, View} from 'react-native';
import type {MemberPackage} from '@/api/credits';
import {ROUTES} from '@/core/constants';
import {getLocalImageSource} from '@/core/images';
import {readPageQuery} from '@/device/browsing/pageQuery';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {HAS_MONTHLY_PRICES, tierOf, type PlanType} from '@/state/credits/membership';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DialogTitle} from '@/ui/layers/DialogTitle';
import {useOwnHeader} from '@/ui/layout/ownHeader';
import {useIsCompact} from '@/ui/useIsCompact';
import {AccountCard} from './centre/AccountCard';
import {ExtraPackageRow, ExtraPackageSheet} from './centre/ExtraPackage';
import {PlanTypeSwitch, type SegmentKey} from './centre/PlanTypeSwitch';
import {Promotion} from './centre/Promotion';
import {CreditQrcodeModal} from './payment/CreditQrcodeModal';
import {usePurchase} from './payment/usePurchase';
import {MembershipPlanCards} from './plans/MembershipPlanCards';
import {useOfferEnd} from './useOfferEnd';

/** The phone's app opens the centre in a browser, where there is nothing to go back to. */
const getIsMobileParamFromWindow = () => readPageQuery('isMobile') === 'true';

// The four cards side by side.
const FULL_WIDTH = 1608;

/** The membership centre: a page of its own, or with `onClose` the content of a dialog. */
export function CreditModal({onClose}: {onClose?: () => void}) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const {height: windowHeight} = useWindowDimensions();
  const openPath = useSimpleNavigation(router => router.navigate);
  const [hasHeader] = useState(() => !getIsMobileParamFromWindow());
  useOwnHeader();
  const offerEnd = useOfferEnd();
  usePackageLoads();

  const [planType, setPlanType] = useState<PlanType>(HAS_MONTHLY_PRICES ? 'monthly' : 'single_month');
  const [wantsPoints, setWantsPoints] = useState(false);
  const showsPointsAlone = isCompact && wantsPoints;
  const plans = usePlans(planType, offerEnd !== undefined);
  const points = useExtraPoints();

  function chooseSegment(key: SegmentKey) {
    setWantsPoints(key === 'extraPackage');
    if (key !== 'extraPackage') setPlanType(key);
  }

  function close() {
    onClose?.();
    if (isCompact || !onClose) openPath(ROUTES.CHAT);
  }

  const inDialog = {width: FULL_WIDTH, maxWidth: '100%', height: windowHeight - 40} as const;
  return (
    <View style={[onClose ? inDialog : styles.page, {backgroundColor: Colors.BG_2}]}>
      <Image
        source={getLocalImageSource(
          isCompact ? 'credit/credit_border_3_3x.png' : 'credit/credit_border_3x.png',
        )}
        accessible={false}
        resizeMode="stretch"
        style={styles.glow}
      />
      {hasHeader && (
        <View style={isCompact ? styles.compactHeader : styles.header}>
          <DialogTitle onClose={close}>会员中心</DialogTitle>
        </View>
      )}
      <ScrollView contentContainerStyle={[styles.content, !hasHeader && styles.underEdge]}>
        <View style={styles.column}>
          <AccountCard />
          <Promotion offerEnd={offerEnd} />
          <PlanTypeSwitch
            value={showsPointsAlone ? 'extraPackage' : planType}
            onChange={chooseSegment}
            isOfferRunning={offerEnd !== undefined}
            isCompact={isCompact}
          />
        </View>
        {!showsPointsAlone && <MembershipPlanCards {...plans.cards} isMobileWeb={isCompact} />}
        {points.extra && showsPointsAlone && <ExtraPackageSheet {...points.extra} />}
        {points.extra && !isCompact && (
          <View style={[styles.column, styles.last]}>
            <ExtraPackageRow {...points.extra} />
          </View>
        )}
      </ScrollView>
      <CreditQrcodeModal {...plans.dialog} />
      <CreditQrcodeModal {...points.dialog} />
    </View>
  );
}

function usePackageLoads() {
  const refreshPoints = useCreditContext(credits => credits.refreshCreditPackageList);
  const refreshPlans = useCreditContext(credits => credits.refreshAllVipInfo);
  const hasPlans = useCreditContext(credits => Object.keys(credits.purchasableVipInfo).length > 0);
  useEffect(() => {
    void refreshPoints().then(() => console.log('credit package list refreshed'));
  }, [refreshPoints]);
  useEffect(() => {
    if (!hasPlans) void refreshPlans();
  }, [hasPlans, refreshPlans]);
}

function usePlans(type: PlanType, isOfferRunning: boolean) {
  const account = useCreditContext(credits => credits.account);
  const packages = useCreditContext(credits => credits.purchasableVipInfo);
  const {payFor, dialog} = usePurchase('vip');
  const period = type === 'monthly' && isOfferRunning ? 'monthly_discount' : type;

  function onPurchase(chosen: MemberPackage | undefined) {
    console.log('onPress vip purchase');
    const isFirstMonth = type === 'monthly' && account?.member_type !== chosen?.member_type;
    const amount = (isFirstMonth ? chosen?.first_month_price : undefined) ?? chosen?.member_price ?? 0;
    payFor({amount, memberKey: chosen?.member_key, membershipPlanType: type});
  }

  const cards = {
    type,
    vipType: tierOf(account),
    freeVipInfo: packages.free,
    basicVipInfo: packages[`basic_${period}`],
    standardVipInfo: packages[`standard_${period}`],
    premiumVipInfo: packages[`premium_${period}`],
    onPurchase,
  };
  return {cards, dialog};
}

function useExtraPoints() {
  const pointsPackage = useCreditContext(credits => credits.creditPackageList[0]);
  const [count, setCount] = useState(1);
  const {payFor, dialog} = usePurchase('points', () => setCount(1));
  const extra = pointsPackage && {
    pointsPackage,
    count,
    onCountChange: setCount,
    onPay: () =>
      payFor({amount: count * pointsPackage.package_price, packageCode: pointsPackage.package_code, count}),
  };
  return {extra, dialog};
}

const styles = StyleSheet.create({
  page: {flex: 1},
  glow: {position: 'absolute', width: '100%', height: 320},
  header: {paddingHorizontal: 24, paddingTop: 16, paddingBottom: 4},
  compactHeader: {paddingHorizontal: 16, paddingVertical: 12},
  content: {flexGrow: 1, alignItems: 'center', gap: 16},
  underEdge: {paddingTop: 16},
  column: {width: '100%', maxWidth: 632, paddingHorizontal: 16, gap: 16},
  last: {paddingTop: 12, paddingBottom: 24},
});
