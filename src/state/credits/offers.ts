import {
  getPurchasableVipInfo,
  getRechargePackages,
  type MemberPackage,
  type PointsPackage,
} from '@/api/credits';
import type {LoadPhase} from '@/core/loadPhase';
import type {CreditAccess} from './creditAccess';

interface OfferData {
  packagesPhase: LoadPhase;
  creditPackageList: PointsPackage[];
  plansPhase: LoadPhase;
  /** The memberships that the user can buy now, by `member_key`. */
  purchasableVipInfo: Readonly<Record<string, MemberPackage>>;
}

export interface OfferMembers extends OfferData {
  refreshCreditPackageList(): Promise<void>;
  refreshAllVipInfo(): Promise<void>;
}

export const emptyOffers = (): OfferData => ({
  packagesPhase: 'unread',
  creditPackageList: [],
  plansPhase: 'unread',
  purchasableVipInfo: {},
});

/** What the user can buy. */
export function createOfferMembers({set, ask}: CreditAccess): OfferMembers {
  return {
    ...emptyOffers(),

    async refreshCreditPackageList() {
      const creditPackageList = await ask('packages', asker => getRechargePackages('FIXED_PACKAGE', asker));
      if (creditPackageList) set({creditPackageList, packagesPhase: 'read'});
    },

    async refreshAllVipInfo() {
      const offers = await ask('memberships', getPurchasableVipInfo);
      if (!offers) return;
      const purchasableVipInfo = Object.fromEntries(offers.packages.map(item => [item.member_key, item]));
      set({purchasableVipInfo, plansPhase: 'read'});
    },
  };
}
