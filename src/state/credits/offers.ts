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
  /** When those were read. */
  plansReadAt: number;
}

export interface OfferMembers extends OfferData {
  /** These tell whether what is held is of this moment. */
  refreshCreditPackageList(): Promise<boolean>;
  refreshAllVipInfo(): Promise<boolean>;
  refreshOffers(): Promise<unknown>;
}

export const emptyOffers = (): OfferData => ({
  packagesPhase: 'unread',
  creditPackageList: [],
  plansPhase: 'unread',
  purchasableVipInfo: {},
  plansReadAt: Date.now(),
});

/** What the user can buy. */
export function createOfferMembers({get, set, ask}: CreditAccess): OfferMembers {
  return {
    ...emptyOffers(),

    async refreshCreditPackageList() {
      const held = get().creditPackageList;
      const creditPackageList = await ask('packages', asker => getRechargePackages('FIXED_PACKAGE', asker));
      if (creditPackageList) set({creditPackageList, packagesPhase: 'read'});
      // A later question may have been answered first.
      return get().creditPackageList !== held;
    },

    async refreshAllVipInfo() {
      const held = get().purchasableVipInfo;
      const offers = await ask('memberships', getPurchasableVipInfo);
      if (offers) {
        const purchasableVipInfo = Object.fromEntries(offers.packages.map(item => [item.member_key, item]));
        set({purchasableVipInfo, plansPhase: 'read', plansReadAt: Date.now()});
      }
      return get().purchasableVipInfo !== held;
    },

    refreshOffers: () =>
      Promise.all([
        get().refreshAllVipInfo(),
        get()
          .refreshCreditPackageList()
          .then(() => console.log('credit package list refreshed')),
      ]),
  };
}
