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
  getRechargeStatus,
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
import {RequestError, type ClientResult} from '@/api/results';
import {pause} from '@/core/pause';
import {createAnswerOrder} from '@/core/answerOrder';
import {phaseAfterFailure, type LoadPhase} from '@/core/loadPhase';
import {lostActionText, traceLostAction} from '@/core/request/lostAnswer';
import {createRetries} from '@/core/request/retries';
import type {AuthData} from '@/core/session/types';
import {singleRun} from '@/core/singleRun';
import {showToast} from '@/core/toast';
import {tellMoment} from '@/state/freshness/freshness';
import {isRunning} from './membership';
import {LEDGER_PAGE_SIZE, nextPageOf, withNewest, withOlder, type Ledger} from './ledger';
import {createPayments, type OpenPayment} from './payments';

/** What belongs to the account. */
interface CreditData extends Ledger {
  /** Of the account with its balance, limit, membership and contract. Until it is read they say nothing. */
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
  ledgerPhase: LoadPhase;
  packagesPhase: LoadPhase;
  creditPackageList: PointsPackage[];
  codePhase: LoadPhase;
  personalInvitationCode: PersonalInvitationCode | null;
  /** Rewards that the user has not been told of yet. */
  notifyMessages: NotifyMessage[];
  /** Null until they are read. */
  questionnaireRecords: unknown[] | null;
  plansPhase: LoadPhase;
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
  /** Reads the newest entries. */
  refreshCreditDetail(): Promise<void>;
  /** Reads the page behind those held; tells whether that worked. */
  readOlderEntries(): Promise<boolean>;
  refreshCreditPackageList(): Promise<void>;
  refreshAllVipInfo(): Promise<void>;
  refreshPersonalInvitationCode(): Promise<void>;
  /** Redeems another user's code. Fails with the reason; gives null when nobody is signed in. */
  activateInvitationCodeReward(body: {code: string}): Promise<unknown>;
  addNotifyMessage(message: NotifyMessage): void;
  refreshNotifyMessages(): Promise<void>;
  /** Deletes a notice for good; tells whether it is gone. */
  readNotifyMessage(id: number): Promise<boolean>;
  /** The same for many; tells whether all are gone. */
  readNotifyMessages(ids: readonly number[]): Promise<boolean>;
  removeNotifyMessage(id: number): void;
  clearNotifyMessages(): void;
  getBizTypeName(type: number): string;
  createWechatMonthlyContractOrder(memberKey: string): Promise<ClientResult<PaymentOrder>>;
  /** Ends the automatic renewal. */
  cancelWechatSubscription(): Promise<ClientResult>;
  /** Follows an order whose code is shown. The result is to be called when it no longer is. */
  attendPayment(payment: OpenPayment, onDecided: (isPaid: boolean) => void): () => void;
}

export interface CreditStore {
  store: StoreApi<CreditState>;
  /** Tells the store who is signed in now; a new session starts its loads. */
  follow(session: AuthData | null): void;
  /** Reads the balance again, and the ledger if that has moved. */
  checkBalance(): Promise<void>;
  /** Asks again for what was refused. */
  rereadRefused(): void;
  checkPayments(): void;
}

const NOTICES_DELAY_MS = 1500;
const DELETIONS_AT_ONCE = 4;

const PAID_TEXTS = {points: '支付成功，小鱼干已到账', vip: '支付成功，会员已开通'};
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
  accountPhase: 'unread',
  credit: 0,
  quotaPoints: 0,
  remainingQuota: 0,
  quotaEnabled: false,
  account: null,
  wechatSubscription: null,
  ledgerPhase: 'unread',
  creditDetail: [],
  hasOlderEntries: false,
  packagesPhase: 'unread',
  creditPackageList: [],
  codePhase: 'unread',
  personalInvitationCode: null,
  notifyMessages: [],
  questionnaireRecords: null,
  plansPhase: 'unread',
  purchasableVipInfo: {},
});

/** Counts may come as text; what reads as no number counts as 0. */
const toNumber = (value: unknown): number => Number(value) || 0;

function readAccount(data: PointsAccount): Partial<CreditData> {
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

/** The operation that loads each subject, and where its phase stands. Of notices nothing is claimed. */
const LOADS = {
  account: ['refreshCredit', 'accountPhase'],
  ledger: ['refreshCreditDetail', 'ledgerPhase'],
  packages: ['refreshCreditPackageList', 'packagesPhase'],
  memberships: ['refreshAllVipInfo', 'plansPhase'],
  code: ['refreshPersonalInvitationCode', 'codePhase'],
  notices: ['refreshNotifyMessages'],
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
   * Asks on behalf of the signed-in user, and notes a failure. Gives nothing after one, when nobody is signed in,
   * when the user has changed meanwhile and when the answer to a later question is already shown.
   */
  async function ask<Data>(
    subject: keyof typeof orders,
    question: (session: AuthData) => Promise<ClientResult<Data>>,
  ): Promise<Data | undefined> {
    const asker = session;
    if (!asker) return undefined;
    const order = orders[subject];
    const number = order.ask();
    const answer = await question(asker);
    if (!isSignedIn(asker.userId) || order.isOutdated(number)) return undefined;
    const [load, phase] = LOADS[subject];
    if (session === asker) retries.note(subject, answer.noAnswer, store.getState()[load]);
    if (answer.success && answer.data) {
      order.show(number);
      return answer.data;
    }
    console.warn(`${load} failed:`, answer.error);
    if (phase) store.setState(state => ({[phase]: phaseAfterFailure(state[phase])}));
    return undefined;
  }

  const payments = createPayments({
    ask: orderNo => getRechargeStatus(orderNo, session),
    async onPaid({kind}) {
      const {refreshCredit, refreshCreditDetail} = store.getState();
      await Promise.all([refreshCredit(), refreshCreditDetail()]);
      console.log('credit refreshed');
      showToast(PAID_TEXTS[kind], 'success');
      // A new membership changes which ones can be renewed.
      if (kind === 'vip') await store.getState().refreshAllVipInfo();
    },
  });

  const store = createStore<CreditState>((set, get) => {
    return {
      ...emptyData(),
      setCredit: credit => set({credit, accountPhase: 'read'}),
      setAccount: account => set({account}),
      setWechatSubscription: wechatSubscription => set({wechatSubscription}),
      setCreditDetail: creditDetail => set({creditDetail, ledgerPhase: 'read'}),

      async refreshCredit() {
        const account = await ask('account', asker => getPointsAccount(asker.userId, asker));
        if (account) set(readAccount(account));
      },

      async refreshCreditDetail() {
        const page = await ask('ledger', asker => getPointsFlows(asker.userId, 1, LEDGER_PAGE_SIZE, asker));
        if (page) set({...withNewest(get(), page), ledgerPhase: 'read'});
      },

      async readOlderEntries() {
        const asker = session;
        if (!asker || !get().hasOlderEntries) return true;
        const {data} = await getPointsFlows(asker.userId, nextPageOf(get()), LEDGER_PAGE_SIZE, asker);
        if (data && isSignedIn(asker.userId)) set(withOlder(get(), data));
        return Boolean(data);
      },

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

      async refreshPersonalInvitationCode() {
        if (!session) return set({personalInvitationCode: null});
        const personalInvitationCode = await ask('code', getPersonalInvitationCode);
        if (personalInvitationCode) set({personalInvitationCode, codePhase: 'read'});
      },

      async activateInvitationCodeReward(body) {
        const asker = session;
        if (!asker) return null;
        const result = await activateInvitationReward(body, asker);
        const hasWorked = result.noAnswer
          ? await traceLostAction(async () => {
              const {data} = await getPersonalInvitationCode(asker);
              return data?.is_bound_invitation_code;
            })
          : result.success && Boolean(result.data);
        if (!hasWorked) {
          const {error = '邀请码兑换失败', noAnswer} = result;
          throw new RequestError(noAnswer ? lostActionText(hasWorked, error) : error, 0, noAnswer);
        }
        await get().refreshPersonalInvitationCode();
        return result.data ?? body;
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
        const news = await ask('notices', getNotifyMessages);
        if (!news) return;
        const held = new Set(get().notifyMessages.map(({id}) => id));
        const notifyMessages = news.notify_messages ?? [];
        set({notifyMessages, questionnaireRecords: news.questionnaire_records ?? []});
        if (notifyMessages.some(({id}) => !held.has(id))) tellMoment('rewardNoticed');
      },

      readNotifyMessage: id => get().readNotifyMessages([id]),

      async readNotifyMessages(ids) {
        const asker = session;
        if (!asker) return false;
        const waiting = [...ids];
        const gone = new Set<number>();
        async function deleteInTurn() {
          for (let id = waiting.pop(); id !== undefined; id = waiting.pop()) {
            if ((await deleteNotifyMessage(id, asker)).success) gone.add(id);
          }
        }
        await Promise.all(Array.from({length: DELETIONS_AT_ONCE}, deleteInTurn));
        if (!isSignedIn(asker.userId)) return false;
        // All in one step: one by one, their sum on the screen would count down.
        set({notifyMessages: get().notifyMessages.filter(({id}) => !gone.has(id))});
        if (gone.size === ids.length) return true;
        // One whose answer was lost, or that was read on another device, is gone all the same.
        await get().refreshNotifyMessages();
        return !get().notifyMessages.some(({id}) => ids.includes(id));
      },

      removeNotifyMessage: id => set({notifyMessages: get().notifyMessages.filter(other => other.id !== id)}),
      clearNotifyMessages: () => set({notifyMessages: []}),
      getBizTypeName: type => BIZ_TYPE_NAMES[type] ?? '',

      async createWechatMonthlyContractOrder(memberKey) {
        if (!session) return NOT_SIGNED_IN;
        return createWechatMonthlyContractOrder({member_key: memberKey}, session);
      },

      async cancelWechatSubscription() {
        const asker = session;
        if (!asker) return NOT_SIGNED_IN;
        const result = await terminateWechatSubscription(asker);
        const hasWorked = result.noAnswer
          ? await traceLostAction(async () => {
              const {data} = await getPointsAccount(asker.userId, asker);
              return data && !isRunning(data.wechat_subscription);
            })
          : result.success;
        if (hasWorked) await get().refreshCredit();
        if (!result.noAnswer) return result;
        return hasWorked ? {success: true} : {success: false, error: lostActionText(hasWorked, result.error)};
      },

      attendPayment: payments.attend,
    };
  });

  const balanceCheck = () =>
    singleRun(async () => {
      const {credit: before, refreshCredit, refreshCreditDetail} = store.getState();
      await refreshCredit();
      if (store.getState().credit === before) return;
      await refreshCreditDetail();
      console.log('credit and detail refreshed');
    });
  // Made anew for each session: a new user does not wait for the former one's loads.
  let checkBalance = balanceCheck();

  async function loadAll(asker: AuthData) {
    const state = store.getState();
    // A price that is shown while the first answers come needs both.
    await Promise.all([state.refreshCredit(), state.refreshAllVipInfo()]);
    if (session !== asker) return;
    await Promise.all([
      state.refreshCreditDetail(),
      state.refreshCreditPackageList(),
      state.refreshPersonalInvitationCode(),
      payments.resume(() => session === asker),
    ]);
    await pause(NOTICES_DELAY_MS);
    if (session === asker) await state.refreshNotifyMessages();
  }

  return {
    store,

    follow(next) {
      if (next === session) return;
      session = next;
      retries.stop();
      payments.stop();
      if (!next) return;
      if (lastUserId !== undefined && lastUserId !== next.userId) store.setState(emptyData());
      lastUserId = next.userId;
      checkBalance = balanceCheck();
      void loadAll(next);
    },

    checkBalance: async () => {
      if (session) await checkBalance();
    },

    rereadRefused() {
      const state = store.getState();
      for (const [load, phase] of Object.values(LOADS)) {
        if (phase && state[phase] === 'failed') void state[load]();
      }
    },

    checkPayments: payments.checkAll,
  };
}
