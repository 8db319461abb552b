import type {ClientResult} from '@/api/results';
import type {PaymentStatus} from '@/api/credits';
import {aFlag, aNumber, aText, needed, oneOf, orElse, recordOf, rowsOf} from '@/core/readers';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {CreditState} from './creditStore';
import {isRunning, tierOf} from './membership';

const HOUR_MS = 3_600_000;

/** While a code is on the screen. */
const ATTENDED_MS = 3000;
/** Then the pauses grow; the last one holds until the time is over. */
const PAUSES_MS = [3000, 5000, 8000, 13_000, 20_000, 30_000];
const FOLLOWED_FOR_MS = 600_000;
/** No code can be paid for longer. */
const CODE_LASTS_MS = 2 * HOUR_MS;
/** A membership may show before its order reads as paid, but not for longer. */
const MEMBERSHIP_LEADS_MS = 60_000;

export const MEMBERSHIP_CHANGED = '您的会员已有变动，请确认后重新选择';

const STORAGE_KEY = 'open_payments';
const STORED = {namespace: 'user'} as const;

/** What a payment changes in the account. */
interface Holdings {
  points: number;
  /** Empty without one, so that a membership which runs out is no news of another. */
  membership: string;
  hasContract: boolean;
}

/** An order whose code was shown, until it has failed, or what it buys is there. */
export interface OpenPayment {
  orderNo: string;
  kind: 'points' | 'vip';
  placedAt: number;
  /** The team whose account it reaches; none for the user's own. */
  team?: string;
  /** What the account held when the code was shown. */
  before?: Holdings;
  isPaid?: boolean;
}

export const holdingsOf = ({credit, account, wechatSubscription}: CreditState): Holdings => ({
  points: credit,
  membership: account && tierOf(account) > 0 ? `${account.member_type} ${account.member_expire_at}` : '',
  hasContract: isRunning(wechatSubscription),
});

export const hasNewMembership = (before: Holdings, {membership}: Holdings): boolean =>
  membership !== '' && membership !== before.membership;

/** Whether what was paid for shows in the account. */
export const hasArrived = ({kind, before}: OpenPayment, now: Holdings): boolean =>
  !before || (kind === 'vip' ? hasNewMembership(before, now) : now.points > before.points);

/**
 * Whether the user is paying for a membership right now. Its order and his account tell of that at different moments,
 * in any order: from the first of them to the last, he must neither pay again nor end what he is paying for.
 */
export function isPayingForMembership(credits: CreditState, team: string | undefined): boolean {
  const now = holdingsOf(credits);
  return credits.openPayments.some(payment => {
    const {kind, before, isPaid} = payment;
    if (kind !== 'vip' || !before || payment.team !== team) return false;
    return isPaid || hasArrived(payment, now) || (now.hasContract && !before.hasContract);
  });
}

/** `reason` is for the user, where there is one. */
export type OnDecided = (payment: OpenPayment, isPaid: boolean, reason?: string) => void;

interface PaymentsOptions {
  ask: (orderNo: string) => Promise<ClientResult<PaymentStatus>>;
  /** Settles once what was bought is there, or is waited for no more. */
  onPaid: (payment: OpenPayment) => Promise<unknown>;
  /** Together with each question while a till is open: the account may change elsewhere, and the code would stay. */
  whileAttended: () => void;
  holdings: () => Holdings;
  onChange: (payments: readonly OpenPayment[]) => void;
}

const readPayment = recordOf<OpenPayment>({
  orderNo: needed(aText),
  kind: orElse(oneOf('points', 'vip'), 'points'),
  placedAt: needed(aNumber),
  team: aText,
  before: recordOf<Holdings>({
    points: orElse(aNumber, 0),
    membership: orElse(aText, ''),
    hasContract: orElse(aFlag, false),
  }),
  isPaid: aFlag,
});

/** Follows each order until it is decided, whatever becomes of its dialog: who has scanned a code may pay it yet. */
export function createPayments({ask, onPaid, whileAttended, holdings, onChange}: PaymentsOptions) {
  let open: OpenPayment[] = [];
  /** By number. A slow answer is not asked for again. */
  const asked = new Set<string>();
  /** By number: since when there has been a membership that the order, still open, seems to have paid for. */
  const arrivedAt = new Map<string, number>();
  /** The open tills. */
  const attendants = new Set<OnDecided>();
  let leftAt = Date.now();
  let rounds = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let written: Promise<unknown> = Promise.resolve();

  const find = (orderNo: string) => open.find(payment => payment.orderNo === orderNo);

  function hold(payments: OpenPayment[]) {
    open = payments;
    onChange(open);
  }

  const readStored = async () =>
    rowsOf(readPayment, await getGlobalStorageManager().get(STORAGE_KEY, STORED));

  /** The stored ones are those of all windows: each changes only what it knows of. */
  function change(edit: (payments: OpenPayment[]) => OpenPayment[]) {
    hold(edit(open));
    written = written
      .then(async () => {
        const payments = edit(await readStored());
        const storage = getGlobalStorageManager();
        await (payments.length > 0
          ? storage.set(STORAGE_KEY, payments, STORED)
          : storage.remove(STORAGE_KEY, STORED));
      })
      .catch(failure => console.warn('[payment] The open orders were not stored:', failure));
  }

  const drop = ({orderNo}: OpenPayment) =>
    change(payments => payments.filter(payment => payment.orderNo !== orderNo));

  /**
   * What has come by now tells nothing of these orders, which are still open. Nor does the signature of a membership
   * that has come, even if it shows later.
   */
  function takeAsKnown(isMeant: (payment: OpenPayment) => boolean) {
    const now = holdings();
    change(payments =>
      payments.map(payment => {
        const {orderNo, before} = payment;
        if (!before || !find(orderNo) || !isMeant(payment)) return payment;
        const hasContract = now.hasContract || before.hasContract || hasNewMembership(before, now);
        return {...payment, before: {...now, hasContract}};
      }),
    );
  }

  /** The user has paid on another device, with a code of its own, or a colleague has. This one must not be paid too. */
  function findOtherPayer(payment: OpenPayment) {
    const {orderNo, kind, before} = payment;
    const seemsPaid = kind === 'vip' && before && hasNewMembership(before, holdings());
    if (!seemsPaid) return void arrivedAt.delete(orderNo);
    const since = arrivedAt.get(orderNo) ?? Date.now();
    arrivedAt.set(orderNo, since);
    if (Date.now() - since < MEMBERSHIP_LEADS_MS) return;
    takeAsKnown(other => other.orderNo === orderNo);
    for (const tell of attendants) tell(payment, false, MEMBERSHIP_CHANGED);
  }

  async function settle(payment: OpenPayment) {
    const {orderNo, placedAt} = payment;
    const isVoid = Date.now() - placedAt > CODE_LASTS_MS;
    const {data, noAnswer} = await ask(orderNo);
    // The user may have gone meanwhile.
    if (!find(orderNo)) return;
    const isPaid = data?.status === 'success';
    const isDecided = isPaid || data?.status === 'failed';
    // It may have been paid in time, while this device slept: only an answer makes it void.
    if (!isDecided && (!isVoid || noAnswer)) return data ? findOtherPayer(payment) : undefined;
    if (isPaid)
      change(payments => payments.map(other => (other.orderNo === orderNo ? {...other, isPaid} : other)));
    else {
      drop(payment);
      // The user pays for the newest plan: a contract that was signed for it is nothing of an earlier one.
      const isNewest = !open.some(other => other.kind === 'vip' && other.placedAt > placedAt);
      if (payment.kind === 'vip' && isNewest) takeAsKnown(() => true);
    }
    for (const tell of attendants) tell(payment, isPaid, isDecided ? undefined : '二维码已过期，请重新下单');
    if (!isPaid) return;
    await onPaid(payment);
    if (!find(orderNo)) return;
    drop(payment);
    // Bought points tell of no membership, but one brings points.
    takeAsKnown(({kind}) => payment.kind === 'vip' || kind === 'points');
    if (payment.kind !== 'vip') return;
    // A till that was opened meanwhile waits for just this.
    for (const tell of attendants) tell(payment, true);
  }

  async function check(payment: OpenPayment) {
    const {orderNo} = payment;
    if (asked.has(orderNo)) return;
    asked.add(orderNo);
    await settle(payment);
    asked.delete(orderNo);
  }

  const checkEach = () => open.forEach(payment => void check(payment));

  function askLater() {
    clearTimeout(timer);
    if (open.length === 0) return;
    const isAttended = attendants.size > 0;
    if (!isAttended && Date.now() - leftAt > FOLLOWED_FOR_MS) return;
    const pause = isAttended ? ATTENDED_MS : PAUSES_MS[Math.min(rounds, PAUSES_MS.length - 1)];
    timer = setTimeout(() => {
      rounds += 1;
      // Planned before the answer, which may never come.
      askLater();
      checkEach();
      if (isAttended) whileAttended();
    }, pause);
  }

  /** The pauses begin anew. */
  function askSoon() {
    leftAt = Date.now();
    rounds = 0;
    askLater();
  }

  return {
    /** The code of this order shows. */
    follow(payment: Pick<OpenPayment, 'orderNo' | 'kind' | 'team'>): void {
      const placed = {...payment, placedAt: Date.now(), before: holdings()};
      change(payments => [...payments, placed]);
      askSoon();
    },

    /**
     * Asks often, for an open till, until the result is called. `onDecided` hears of every order: one that was paid
     * late, from an earlier opening, makes the next code needless.
     */
    attend(onDecided: OnDecided): () => void {
      attendants.add(onDecided);
      askSoon();
      return () => {
        attendants.delete(onDecided);
        askSoon();
      };
    },

    /** Asks for each at once, and goes on with those of other windows and of an earlier run. Waits for no answer. */
    async resume(isWanted: () => boolean): Promise<void> {
      await written;
      const stored = await readStored().catch(() => []);
      if (!isWanted()) return;
      hold([...open, ...stored.filter(({orderNo}) => !find(orderNo))]);
      askLater();
      checkEach();
    },

    /** The user has gone. What is stored waits for him. */
    stop(): void {
      clearTimeout(timer);
      asked.clear();
      hold([]);
    },
  };
}
