import {
  createWechatMonthlyContractOrder,
  getPointsAccount,
  terminateWechatSubscription,
  type MembershipAccount,
  type PaymentOrder,
  type PointsAccount,
  type WechatSubscription,
} from '@/api/credits';
import type {ClientResult} from '@/api/results';
import {settled} from '@/api/settled';
import type {LoadPhase} from '@/core/loadPhase';
import type {CreditAccess} from './creditAccess';
import {isRunning} from './membership';

interface AccountData {
  /** Of all that follows. Until it is read that says nothing. */
  accountPhase: LoadPhase;
  /** The points balance. What the user can spend of it is `spendableOf`. */
  credit: number;
  /** The organisation's monthly limit for this user, and what is left of it. */
  quotaPoints: number;
  remainingQuota: number;
  quotaEnabled: boolean;
  account: MembershipAccount | null;
  /** The contract behind a membership that renews itself. */
  wechatSubscription: WechatSubscription | null;
}

export interface AccountMembers extends AccountData {
  setCredit(credit: number): void;
  setAccount(account: MembershipAccount | null): void;
  setWechatSubscription(subscription: WechatSubscription | null): void;
  /** Tells whether what is held is of this moment. */
  refreshCredit(): Promise<boolean>;
  createWechatMonthlyContractOrder(memberKey: string): Promise<ClientResult<PaymentOrder>>;
  /** Ends the automatic renewal. */
  cancelWechatSubscription(): Promise<ClientResult>;
}

const NOT_SIGNED_IN = {success: false, error: '未登录'};

/** Counts may come as text; what reads as no number counts as 0. */
const toNumber = (value: unknown): number => Number(value) || 0;

function readAccount(data: PointsAccount): AccountData {
  const quota = data.quota?.quota_points;
  // Without a limit nothing is left of it; a limit of null reads as 0 and goes below it with use.
  const hasQuota = !Number.isNaN(Number(quota));
  return {
    accountPhase: 'read',
    account: data.account,
    wechatSubscription: data.wechat_subscription ?? null,
    credit: toNumber(data.available_points),
    quotaEnabled: data.quota?.quota_enabled ?? false,
    quotaPoints: toNumber(quota),
    remainingQuota: hasQuota ? toNumber(quota) - toNumber(data.month_used_points) : 0,
  };
}

export const emptyAccount = (): AccountData => ({
  accountPhase: 'unread',
  credit: 0,
  quotaPoints: 0,
  remainingQuota: 0,
  quotaEnabled: false,
  account: null,
  wechatSubscription: null,
});

/** The points and the membership that the user has, with the contract that renews it. */
export function createAccountMembers({get, set, session, ask}: CreditAccess): AccountMembers {
  return {
    ...emptyAccount(),
    setCredit: credit => set({credit, accountPhase: 'read'}),
    setAccount: account => set({account}),
    setWechatSubscription: wechatSubscription => set({wechatSubscription}),

    async refreshCredit() {
      const held = get().account;
      const account = await ask('account', asker => getPointsAccount(asker.userId, asker));
      if (account) set(readAccount(account));
      // A later question may have been answered first.
      return account !== undefined || get().account !== held;
    },

    async createWechatMonthlyContractOrder(memberKey) {
      const asker = session();
      return asker ? createWechatMonthlyContractOrder({member_key: memberKey}, asker) : NOT_SIGNED_IN;
    },

    async cancelWechatSubscription() {
      const asker = session();
      if (!asker) return NOT_SIGNED_IN;
      const result = await settled(terminateWechatSubscription(asker), async () => {
        const {data} = await getPointsAccount(asker.userId, asker);
        return data && !isRunning(data.wechat_subscription);
      });
      const isKnown = await get().refreshCredit();
      // Ended before, on another device: what the user wants is so.
      return isKnown && !isRunning(get().wechatSubscription) ? {success: true} : result;
    },
  };
}
