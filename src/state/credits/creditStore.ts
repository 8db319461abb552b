import {createStore, type StoreApi} from 'zustand';
import {
  activateInvitationReward,
  createWechatMonthlyContractOrder,
  deleteNotifyMessage,
  getNotifyMessages,
  getPersonalInvitationCode,
  getPointsAccount,
  getPointsFlows,
  getPurchasableVipInfo,
  getRechargePackages,
  terminateWechatSubscription,
  type MembershipAccount,
  type MemberPackage,
  type NotifyMessage,
  type PaymentOrder,
  type PersonalInvitationCode,
  type PointsAccount,
  type PointsFlow,
  type PointsPackage,
  type WechatSubscription,
} from '@/api/credits';
import type {ClientResult} from '@/api/results';
import {pause} from '@/core/pause';
import {createAnswerOrder} from '@/core/answerOrder';
import {createRetries} from '@/core/request/retries';
import type {AuthData} from '@/core/session/types';
import {singleRun} from '@/core/singleRun';
import {LEDGER_PAGE_SIZE, readLedger, UNREAD_LEDGER} from './ledger';

/** What belongs to the account. */
interface CreditData {
  /** False until the account was read once: the counts below stand at 0 then and say nothing. */
  isBalanceKnown: boolean;
  /** The points balance. */
  credit: number;
  /** The organisation's monthly limit for this user, and what is left of it. */
  quotaPoints: number;
  remainingQuota: number;
  quotaEnabled: boolean;
  account: MembershipAccount | null;
  /** The contract behind a membership that renews itself. */
  wechatSubscription: WechatSubscription | null;
  /** The whole ledger, the newest entry first. Holds one blank entry until it is read. */
  creditDetail: PointsFlow[];
  creditPackageList: PointsPackage[];
  personalInvitationCode: PersonalInvitationCode | null;
  /** Rewards that the user has not been told of yet. */
  notifyMessages: NotifyMessage[];
  questionnaireRecords: unknown[] | undefined;
  /** The memberships that the user can buy now, by `member_key`. */
  purchasableVipInfo: Readonly<Record<string, MemberPackage>>;
}

/** The operations stay the same for the whole run of the app and end only after the state is written. */
export interface CreditState extends CreditData {
  setCredit(credit: number): void;
  setAccount(account: MembershipAccount | null): void;
  setWechatSubscription(subscription: WechatSubscription | null): void;
  setCreditDetail(entries: PointsFlow[]): void;
  refreshCredit(): Promise<void>;
  refreshCreditDetail(): Promise<void>;
  refreshCreditPackageList(): Promise<void>;
  refreshAllVipInfo(): Promise<void>;
  refreshPersonalInvitationCode(): Promise<void>;
  /** Redeems another user's code. Fails with the reason; gives null when nobody is signed in. */
  activateInvitationCodeReward(body: {code: string}): Promise<unknown>;
  addNotifyMessage(message: NotifyMessage): void;
  refreshNotifyMessages(): Promise<void>;
  /** Deletes a notice for good; tells whether it is gone. */
  readNotifyMessage(id: number): Promise<boolean>;
  removeNotifyMessage(id: number): void;
  clearNotifyMessages(): void;
  getBizTypeName(type: number): string;
  createWechatMonthlyContractOrder(memberKey: string): Promise<ClientResult<PaymentOrder>>;
  /** Ends the automatic renewal. */
  cancelWechatSubscription(): Promise<ClientResult>;
}

export interface CreditStore {
  store: StoreApi<CreditState>;
  /** Tells the store who is signed in now; a new session starts its loads. */
  follow(session: AuthData | null): void;
  /** Reloads balance and ledger after points may have been spent. */
  refreshAfterCharge(): Promise<void>;
}

const NOTICES_DELAY_MS = 1500;
const NOT_SIGNED_IN = {success: false, error: '未登录'};

const BIZ_TYPE_NAMES: Readonly<Record<number, string>> = {
  1: '基础对话消耗',
  2: '腾道数据查询',
  3: '充值',
  5: '腾道数据查询',
  10: '搜索工具调用',
  11: '搜索工具调用',
  12: '搜索工具调用',
  13: '搜索工具调用',
  14: '搜索工具调用',
  15: '搜索工具调用',
};

const emptyData = (): CreditData => ({
  isBalanceKnown: false,
  credit: 0,
  quotaPoints: 0,
  remainingQuota: 0,
  quotaEnabled: false,
  account: null,
  wechatSubscription: null,
  creditDetail: UNREAD_LEDGER,
  creditPackageList: [],
  personalInvitationCode: null,
  notifyMessages: [],
  questionnaireRecords: [],
  purchasableVipInfo: {},
});

/** Counts may come as text; what reads as no number counts as 0. */
const toNumber = (value: unknown): number => Number(value) || 0;

function readAccount(data: PointsAccount): Partial<CreditData> {
  const quota = data.quota?.quota_points;
  // Without a limit nothing is left of it; a limit of null reads as 0 and goes below it with use.
  const hasQuota = !Number.isNaN(Number(quota));
  return {
    isBalanceKnown: true,
    account: data.account,
    wechatSubscription: data.wechat_subscription ?? null,
    credit: toNumber(data.available_points),
    quotaEnabled: data.quota?.quota_enabled ?? false,
    quotaPoints: toNumber(quota),
    remainingQuota: hasQuota ? toNumber(quota) - toNumber(data.month_used_points) : 0,
  };
}

/** The operation that loads each subject. */
const LOADS = {
  account: 'refreshCredit',
  ledger: 'refreshCreditDetail',
  packages: 'refreshCreditPackageList',
  memberships: 'refreshAllVipInfo',
  code: 'refreshPersonalInvitationCode',
  notices: 'refreshNotifyMessages',
} as const;

/** Keeps what the signed-in user has and can buy in points and membership. */
export function createCreditStore(): CreditStore {
  let session: AuthData | null = null;
  let lastUserId: string | undefined;

  const isSignedIn = (userId: string) => session?.userId === userId;

  const retries = createRetries();
  const orders = {
    account: createAnswerOrder(),
    ledger: createAnswerOrder(),
    packages: createAnswerOrder(),
    memberships: createAnswerOrder(),
    code: createAnswerOrder(),
    notices: createAnswerOrder(),
  };

  /**
   * Asks on behalf of the signed-in user. Gives nothing when nobody is signed in,
   * when the user has changed meanwhile and when the answer to a later question is already shown.
   */
  async function ask<Data>(
    subject: keyof typeof orders,
    question: (session: AuthData) => Promise<ClientResult<Data>>,
  ): Promise<ClientResult<Data> | undefined> {
    const asker = session;
    if (!asker) return undefined;
    const order = orders[subject];
    const number = order.ask();
    const answer = await question(asker);
    if (!isSignedIn(asker.userId) || order.isOutdated(number)) return undefined;
    if (session === asker) retries.note(subject, answer.noAnswer, store.getState()[LOADS[subject]]);
    if (answer.success) order.show(number);
    return answer;
  }

  const store = createStore<CreditState>((set, get) => {
    const withoutNotice = (id: number) => get().notifyMessages.filter(message => message.id !== id);
    return {
      ...emptyData(),
      setCredit: credit => set({credit, isBalanceKnown: true}),
      setAccount: account => set({account}),
      setWechatSubscription: wechatSubscription => set({wechatSubscription}),
      setCreditDetail: creditDetail => set({creditDetail}),

      async refreshCredit() {
        const result = await ask('account', asker => getPointsAccount(asker.userId, asker));
        if (result?.success && result.data) set(readAccount(result.data));
      },

      async refreshCreditDetail() {
        const result = await ask('ledger', ({userId, accessToken}) => {
          // Once the user has changed the rest of the pages is of no use.
          const readPage = async (page: number) =>
            isSignedIn(userId)
              ? getPointsFlows(userId, page, LEDGER_PAGE_SIZE, {accessToken})
              : NOT_SIGNED_IN;
          return readLedger(readPage, get().creditDetail);
        });
        if (result?.data) set({creditDetail: result.data});
      },

      async refreshCreditPackageList() {
        const result = await ask('packages', asker => getRechargePackages('FIXED_PACKAGE', asker));
        if (result?.success && result.data) set({creditPackageList: result.data});
      },

      async refreshAllVipInfo() {
        const result = await ask('memberships', getPurchasableVipInfo);
        if (result && !result.success) console.warn('refreshAllVipInfo failed:', result.error);
        const packages = result?.data?.packages;
        if (!packages) return;
        set({purchasableVipInfo: Object.fromEntries(packages.map(item => [item.member_key, item]))});
      },

      async refreshPersonalInvitationCode() {
        if (!session) return set({personalInvitationCode: null});
        const result = await ask('code', getPersonalInvitationCode);
        if (!result || result.noAnswer) return;
        set({personalInvitationCode: (result.success && result.data) || null});
      },

      async activateInvitationCodeReward(body) {
        if (!session) return null;
        const {success, data, error} = await activateInvitationReward(body, session);
        if (!success || !data) throw new Error(error || '邀请码兑换失败');
        await get().refreshPersonalInvitationCode();
        return data;
      },

      addNotifyMessage(message) {
        const held = get().notifyMessages;
        const isKnown = held.some(({id}) => id === message.id);
        set({
          notifyMessages: isKnown
            ? held.map(other => (other.id === message.id ? message : other))
            : [message, ...held],
        });
      },

      async refreshNotifyMessages() {
        if (!session) return set({notifyMessages: []});
        const result = await ask('notices', getNotifyMessages);
        if (!result || result.noAnswer) return;
        if (!result.success || !result.data) return set({notifyMessages: []});
        const {notify_messages, questionnaire_records} = result.data;
        set({notifyMessages: notify_messages ?? [], questionnaireRecords: questionnaire_records});
      },

      async readNotifyMessage(id) {
        if (!session) return false;
        const {success} = await deleteNotifyMessage(id, session);
        if (success) set({notifyMessages: withoutNotice(id)});
        return success;
      },

      removeNotifyMessage: id => set({notifyMessages: withoutNotice(id)}),
      clearNotifyMessages: () => set({notifyMessages: []}),
      getBizTypeName: type => BIZ_TYPE_NAMES[type] ?? '',

      async createWechatMonthlyContractOrder(memberKey) {
        if (!session) return NOT_SIGNED_IN;
        return createWechatMonthlyContractOrder({member_key: memberKey}, session);
      },

      async cancelWechatSubscription() {
        if (!session) return NOT_SIGNED_IN;
        const result = await terminateWechatSubscription(session);
        if (result.success) await get().refreshCredit();
        return result;
      },
    };
  });

  const loadBalance = () =>
    singleRun(async () => {
      await store.getState().refreshCredit();
      await store.getState().refreshCreditDetail();
    });
  // Made anew for each session: a new user does not wait for the former one's loads.
  let refreshBalance = loadBalance();

  async function loadAll(asker: AuthData) {
    const state = store.getState();
    const steps = [
      refreshBalance,
      state.refreshCreditPackageList,
      state.refreshPersonalInvitationCode,
      state.refreshAllVipInfo,
      () => pause(NOTICES_DELAY_MS),
      state.refreshNotifyMessages,
    ];
    for (const step of steps) {
      if (session !== asker) return;
      await step();
    }
  }

  return {
    store,

    follow(next) {
      if (next === session) return;
      session = next;
      retries.stop();
      if (!next) return;
      if (lastUserId !== undefined && lastUserId !== next.userId) store.setState(emptyData());
      lastUserId = next.userId;
      refreshBalance = loadBalance();
      void loadAll(next);
    },

    async refreshAfterCharge() {
      try {
        await refreshBalance();
        console.log('credit and detail refreshed');
      } catch (failure) {
        console.error('error refreshing credit and detail', failure);
      }
    },
  };
}
