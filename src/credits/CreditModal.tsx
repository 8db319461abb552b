import {useEffect, useState} from 'react';
import {Image, ScrollView, StyleSheet, useWindowDimensions, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {getLocalImageSource} from '@/core/images';
import {readPageQuery} from '@/device/browsing/pageQuery';
import {useStepBack} from '@/navigation/place/useStepBack';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useCreditContext, useCreditStore} from '@/state/credits/CreditProvider';
import {
  firstMonthOf,
  HAS_MONTHLY_PRICES,
  runningOfferEnd,
  tierOf,
  UNLIMITED_TIER,
  type PlanType,
} from '@/state/credits/membership';
import {tellMoment} from '@/state/freshness/freshness';
import {useShown} from '@/state/freshness/useShown';
import {mayBuy} from '@/state/workspace/roles';
import {useAccess} from '@/state/workspace/useAccess';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DialogTitle} from '@/ui/layers/DialogTitle';
import {useOwnHeader} from '@/ui/layout/ownHeader';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {useIsCompact} from '@/ui/useIsCompact';
import {AccountCard} from './centre/AccountCard';
import {ExtraPackageRow, ExtraPackageSheet} from './centre/ExtraPackage';
import {PlanTypeSwitch, type SegmentKey} from './centre/PlanTypeSwitch';
import {Promotion} from './centre/Promotion';
import {openTill} from './payment/tillStore';
import {NEEDS_NO_POINTS, TEAM_PROVIDES} from './payment/useMayPay';
import {MembershipPlanCards} from './plans/MembershipPlanCards';
import {BASIC, offersPhase, packageFor, PREMIUM, STANDARD, type PlanOffer} from './plans/plans';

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
  const stepBack = useStepBack();
  const [hasHeader] = useState(() => !getIsMobileParamFromWindow());
  useOwnHeader();
  const {isAllowed: isBuyer, phase, readAgain} = useAccess(mayBuy);
  // In this order, so that they are read once.
  useEffect(() => tellMoment('membershipCentreOpened'), []);
  useShown('offers');

  function close() {
    const openChat = () => openPath(ROUTES.CHAT);
    if (!onClose) return stepBack(openChat);
    onClose();
    if (isCompact) openChat();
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
        </View>
        {isBuyer ? (
          <Offers isCompact={isCompact} />
        ) : (
          <EmptyState phase={phase} text={TEAM_PROVIDES} onRetry={readAgain} />
        )}
      </ScrollView>
    </View>
  );
}

/** Memberships and extra points. A narrow window shows one kind at a time. */
function Offers({isCompact}: {isCompact: boolean}) {
  const offerEnd = useCreditContext(runningOfferEnd);
  // Whoever has the highest plan pays no first month again.
  const hasFirstMonth = useCreditContext(credits => firstMonthOf(credits.account) !== undefined);
  const promisedEnd = hasFirstMonth ? offerEnd : undefined;
  const isOfferKnown = useCreditContext(credits => credits.accountPhase !== 'unread');
  const [planType, setPlanType] = useState<PlanType>(HAS_MONTHLY_PRICES ? 'monthly' : 'single_month');
  const [wantsPoints, setWantsPoints] = useState(false);
  const showsPointsAlone = isCompact && wantsPoints;
  const extraPoints = useExtraPoints();

  function chooseSegment(key: SegmentKey) {
    setWantsPoints(key === 'extraPackage');
    if (key !== 'extraPackage') setPlanType(key);
  }

  return (
    <>
      {isOfferKnown && (
        <View style={styles.column}>
          <Promotion offerEnd={promisedEnd} />
          <PlanTypeSwitch
            value={showsPointsAlone ? 'extraPackage' : planType}
            onChange={chooseSegment}
            isOfferRunning={promisedEnd !== undefined}
            isCompact={isCompact}
          />
        </View>
      )}
      {!showsPointsAlone && <Plans type={planType} isCompact={isCompact} />}
      {showsPointsAlone && (extraPoints ? <ExtraPackageSheet {...extraPoints} /> : <NoExtraPoints />)}
      {extraPoints && !isCompact && (
        <View style={[styles.column, styles.last]}>
          <ExtraPackageRow {...extraPoints} />
        </View>
      )}
    </>
  );
}

interface PlansProps {
  type: PlanType;
  isCompact: boolean;
}

function Plans({type, isCompact}: PlansProps) {
  const vipType = useCreditContext(credits => tierOf(credits.account));
  const packages = useCreditContext(credits => credits.purchasableVipInfo);
  const basic = useCreditContext(credits => packageFor(BASIC, type, credits));
  const standard = useCreditContext(credits => packageFor(STANDARD, type, credits));
  const premium = useCreditContext(credits => packageFor(PREMIUM, type, credits));
  const phase = useCreditContext(offersPhase);
  const credits = useCreditStore();

  if (phase !== 'read' || Object.keys(packages).length === 0) {
    const {refreshAllVipInfo, refreshCredit} = credits.getState();
    return (
      <EmptyState
        phase={phase}
        text="暂无可购买的会员套餐"
        onRetry={() => Promise.all([refreshCredit(), refreshAllVipInfo()])}
      />
    );
  }

  function buy({packageInfo, dueNow, regularPrice}: PlanOffer) {
    console.log('onPress vip purchase');
    if (dueNow === undefined) return;
    openTill({
      packageType: 'vip',
      amount: dueNow,
      memberKey: packageInfo?.member_key,
      membershipPlanType: type,
      renewalPrice: regularPrice,
    });
  }

  return (
    <MembershipPlanCards
      type={type}
      vipType={vipType}
      freeVipInfo={packages.free}
      basicVipInfo={basic}
      standardVipInfo={standard}
      premiumVipInfo={premium}
      isMobileWeb={isCompact}
      onPurchase={buy}
    />
  );
}

/** Says why there is nothing to buy behind the choice of extra points. */
function NoExtraPoints() {
  const phase = useCreditContext(credits => credits.packagesPhase);
  const refresh = useCreditContext(credits => credits.refreshCreditPackageList);
  const isUnlimited = useCreditContext(credits => tierOf(credits.account) === UNLIMITED_TIER);
  if (isUnlimited) return <EmptyNote text={NEEDS_NO_POINTS} />;
  return <EmptyState phase={phase} text="暂无可购买的加量包" onRetry={refresh} />;
}

/** Nothing for a user without a limit, to whom more points are of no use. */
function useExtraPoints() {
  const isLimitKnown = useCreditContext(credits => credits.accountPhase !== 'unread');
  const pointsPackage = useCreditContext(credits => credits.creditPackageList[0]);
  const isUnlimited = useCreditContext(credits => tierOf(credits.account) === UNLIMITED_TIER);
  const [count, setCount] = useState(1);
  if (!pointsPackage || !isLimitKnown || isUnlimited) return undefined;
  const {package_code: packageCode, package_price} = pointsPackage;
  const onPay = () =>
    openTill({
      packageType: 'points',
      amount: count * package_price,
      packageCode,
      count,
      onPaid: () => setCount(1),
    });
  return {pointsPackage, count, onCountChange: setCount, onPay};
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
