import {createStore, type StoreApi} from 'zustand';
import {getRechargeStatus} from '@/api/credits';
import {pause} from '@/core/pause';
import {phaseAfterFailure} from '@/core/loadPhase';
import {createQuestions} from '@/core/questions';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import {tellMoment} from '@/state/freshness/freshness';
import {createAccountMembers, emptyAccount, type AccountMembers} from './account';
import type {CreditAccess, Subject} from './creditAccess';
import {createLedgerMembers, emptyLedger, type LedgerMembers} from './ledger';
import {standingOf} from './membership';
import {createOfferMembers, emptyOffers, type OfferMembers} from './offers';
import {createPayments, hasArrived, holdingsOf, type OnDecided, type OpenPayment} from './payments';
import {createRewardMembers, emptyRewards, type RewardMembers} from './rewards';

/** The operations stay the same for the whole run of the app and end only after the state is written. */
export interface CreditState extends AccountMembers, LedgerMembers, OfferMembers, RewardMembers {
  /** The orders whose codes were shown, on this device, and that are not over yet. */
  openPayments: readonly OpenPayment[];
  /** Follows an order whose code is shown, until it is decided. */
  followPayment(payment: Pick<OpenPayment, 'orderNo' | 'kind' | 'team'>): void;
  /** Tells an open till how each order ends. The result is to be called when it closes. */
  attendPayments(onDecided: OnDecided): () => void;
  /** Looks for open orders, those of other windows too, and asks for each. Does not wait for the answers. */
  checkPayments(): Promise<void>;
}

export interface CreditStore {
  store: StoreApi<CreditState>;
  /** Tells the store who is signed in now; a new session starts its loads. */
  follow(session: AuthData | null): void;
  /** Asks again for what was refused. */
  rereadRefused(): void;
}

const NOTICES_DELAY_MS = 1500;

const PAID_TEXTS = {points: '支付成功，小鱼干已到账', vip: '支付成功，会员已开通'};
const PAID_EARLY_TEXTS = {points: '支付成功，小鱼干稍后到账', vip: '支付成功，会员稍后开通'};
/** What was bought may come after the money. It is looked for so often, and for so long. */
const ARRIVAL_LOOK_MS = 2000;
const ARRIVAL_LOOKS = 30;

/** The operation that loads each subject, and where its phase stands. Of notices nothing is claimed. */
const LOADS = {
  account: ['refreshCredit', 'accountPhase'],
  ledger: ['refreshCreditDetail', 'ledgerPhase'],
  packages: ['refreshCreditPackageList', 'packagesPhase'],
  memberships: ['refreshAllVipInfo', 'plansPhase'],
  code: ['refreshPersonalInvitationCode', 'codePhase'],
  notices: ['refreshNotifyMessages'],
} as const satisfies Record<Subject, readonly [keyof CreditState, (keyof CreditState)?]>;

/** Keeps what the signed-in user has and can buy in points and membership. */
export function createCreditStore(): CreditStore {
  let session: AuthData | null = null;
  let lastUserId: string | undefined;

  const questions = createQuestions(() => session?.userId);

  const ask: CreditAccess['ask'] = async (subject, question) => {
    if (!session) return undefined;
    const [load, phase] = LOADS[subject];
    const answer = await questions.ask(subject, question(session), store.getState()[load]);
    if (!answer) return undefined;
    if (answer.success && answer.data) return answer.data;
    console.warn(`${load} failed:`, answer.error);
    if (phase) store.setState(state => ({[phase]: phaseAfterFailure(state[phase])}));
    return undefined;
  };

  const payments = createPayments({
    ask: orderNo => getRechargeStatus(orderNo, session),
    async onPaid(payment) {
      const isWanted = questions.watch();
      const isHere = () => hasArrived(payment, holdingsOf(store.getState()));
      const {refreshCredit, refreshCreditDetail} = store.getState();
      await Promise.all([refreshCredit(), refreshCreditDetail()]);
      if (!session || !isWanted()) return;
      console.log('credit refreshed');
      showToast((isHere() ? PAID_TEXTS : PAID_EARLY_TEXTS)[payment.kind], 'success');
      for (let look = 0; look < ARRIVAL_LOOKS && !isHere(); look += 1) {
        await pause(ARRIVAL_LOOK_MS);
        if (!isWanted()) return;
        await refreshCredit();
      }
    },
    whileAttended: () => tellMoment('charged'),
    holdings: () => holdingsOf(store.getState()),
    onChange: openPayments => store.setState({openPayments}),
  });

  const store = createStore<CreditState>((set, get) => {
    const access: CreditAccess = {get, set, session: () => session, questions, ask};
    return {
      ...createAccountMembers(access),
      ...createLedgerMembers(access),
      ...createOfferMembers(access),
      ...createRewardMembers(access),
      openPayments: [],
      followPayment: payments.follow,
      attendPayments: payments.attend,
      checkPayments: () => payments.resume(questions.watch()),
    };
  });

  store.subscribe((now, before) => {
    if (now.accountPhase !== 'read' || before.accountPhase !== 'read') return;
    // What is for sale, and at which price, depends on these.
    if (standingOf(now.account) !== standingOf(before.account)) void now.refreshAllVipInfo();
    if (now.credit === before.credit) return;
    void now.refreshCreditDetail().then(() => console.log('credit and detail refreshed'));
    tellMoment('balanceMoved');
  });

  async function loadAll(asker: AuthData) {
    const state = store.getState();
    // A price that is shown while the first answers come needs both.
    await Promise.all([state.refreshCredit(), state.refreshAllVipInfo()]);
    if (session !== asker) return;
    await Promise.all([
      state.refreshCreditDetail(),
      state.refreshCreditPackageList(),
      state.refreshPersonalInvitationCode(),
      state.checkPayments(),
    ]);
    await pause(NOTICES_DELAY_MS);
    if (session === asker) await state.refreshNotifyMessages();
  }

  return {
    store,

    follow(next) {
      if (next === session) return;
      session = next;
      questions.stop();
      payments.stop();
      if (!next) return;
      if (lastUserId !== undefined && lastUserId !== next.userId)
        store.setState({...emptyAccount(), ...emptyLedger(), ...emptyOffers(), ...emptyRewards()});
      lastUserId = next.userId;
      void loadAll(next);
    },

    rereadRefused() {
      const state = store.getState();
      for (const [load, phase] of Object.values(LOADS)) {
        if (phase && state[phase] === 'failed') void state[load]();
      }
    },
  };
}
