import type {MemberPackage} from '@/api/credits';
import type {MembershipTier, PlanType} from '@/state/credits/membership';
import {PaidCard, TrialCard} from './PlanCards';
import {PlanPicker} from './PlanPicker';
import {PlanRow} from './PlanRow';
import {BASIC, offerOf, PREMIUM, STANDARD, type PlanOffer} from './plans';

interface MembershipPlanCardsProps {
  vipType: MembershipTier;
  freeVipInfo?: MemberPackage;
  basicVipInfo?: MemberPackage;
  standardVipInfo?: MemberPackage;
  premiumVipInfo?: MemberPackage;
  type?: PlanType;
  isMobileWeb?: boolean;
  onPurchase: (offer: PlanOffer) => unknown;
}

/** The plans for one way of paying, with their prices and benefits. */
export function MembershipPlanCards({
  vipType,
  type = 'monthly',
  isMobileWeb = false,
  onPurchase,
  ...packages
}: MembershipPlanCardsProps) {
  const basic = offerOf(BASIC, packages.basicVipInfo, type, vipType);
  const standard = offerOf(STANDARD, packages.standardVipInfo, type, vipType);
  const premium = offerOf(PREMIUM, packages.premiumVipInfo, type, vipType);
  if (isMobileWeb) {
    return <PlanPicker offers={[premium, standard, basic]} onPurchase={onPurchase} />;
  }

  const offers = [basic, standard, premium];
  const hasSecondLine = offers.some(offer => offer.hasFirstMonthPrice);
  return (
    <PlanRow>
      <TrialCard packageInfo={packages.freeVipInfo} isCurrent={vipType === 0} hasSecondLine={hasSecondLine} />
      {offers.map(offer => (
        <PaidCard
          key={offer.tier}
          offer={offer}
          hasSecondLine={hasSecondLine}
          onPurchase={() => onPurchase(offer)}
        />
      ))}
    </PlanRow>
  );
}
