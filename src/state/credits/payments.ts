import type {ClientResult} from '@/api/results';
import type {PaymentStatus} from '@/api/credits';
import {aNumber, aText, needed, oneOf, orElse, recordOf, rowsOf} from '@/core/readers';
import {getGlobalStorageManager} from '@/core/storage/instances';

const HOUR_MS = 3_600_000;

/** While a code is on the screen. */
const ATTENDED_MS = 3000;
/** Then the pauses grow; the last one holds until the time is over. */
const PAUSES_MS = [3000, 5000, 8000, 13_000, 20_000, 30_000];
const FOLLOWED_FOR_MS = 600_000;
/** No code can be paid for longer. */
const CODE_LASTS_MS = 2 * HOUR_MS;

const STORAGE_KEY = 'open_payments';
const STORED = {namespace: 'user'} as const;

/** An order whose code was shown, and that is neither paid nor refused yet. */
export interface OpenPayment {
  orderNo: string;
  kind: 'points' | 'vip';
  placedAt: number;
}

/** `reason` is for the user, where there is one. */
export type OnDecided = (payment: OpenPayment, isPaid: boolean, reason?: string) => void;

interface PaymentsOptions {
  ask: (orderNo: string) => Promise<ClientResult<PaymentStatus>>;
  onPaid: (payment: OpenPayment) => Promise<unknown>;
  /** Together with each question while a till is open: the account may change elsewhere, and the code would stay. */
  whileAttended: () => void;
}

const readPayment = recordOf<OpenPayment>({
  orderNo: needed(aText),
  kind: orElse(oneOf('points', 'vip'), 'points'),
  placedAt: needed(aNumber),
});

/** Follows each order until it is decided, whatever becomes of its dialog: who has scanned a code may pay it yet. */
export function createPayments({ask, onPaid, whileAttended}: PaymentsOptions) {
  const followed = new Map<string, OpenPayment>();
  /** The open tills. */
  const attendants = new Set<OnDecided>();
  let leftAt = Date.now();
  let asked = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function store() {
    const payments = [...followed.values()];
    const storage = getGlobalStorageManager();
    const written =
      payments.length > 0 ? storage.set(STORAGE_KEY, payments, STORED) : storage.remove(STORAGE_KEY, STORED);
    written.catch(failure => console.warn('[payment] The open orders were not stored:', failure));
  }

  async function check(payment: OpenPayment) {
    const isVoid = Date.now() - payment.placedAt > CODE_LASTS_MS;
    const {data, noAnswer} = await ask(payment.orderNo);
    // Another question may have settled it meanwhile.
    if (followed.get(payment.orderNo) !== payment) return;
    const isPaid = data?.status === 'success';
    const isDecided = isPaid || data?.status === 'failed';
    // It may have been paid in time, while this device slept: only an answer makes it void.
    if (!isDecided && (!isVoid || noAnswer)) return;
    followed.delete(payment.orderNo);
    store();
    for (const tell of attendants) tell(payment, isPaid, isDecided ? undefined : '二维码已过期，请重新下单');
    if (isPaid) await onPaid(payment);
  }

  /** Asks for each at once. */
  const checkAll = async () => void (await Promise.all([...followed.values()].map(check)));

  function askLater() {
    clearTimeout(timer);
    const isAttended = attendants.size > 0;
    if (followed.size === 0 || (!isAttended && Date.now() - leftAt > FOLLOWED_FOR_MS)) return;
    const pause = isAttended ? ATTENDED_MS : PAUSES_MS[Math.min(asked, PAUSES_MS.length - 1)];
    timer = setTimeout(() => {
      asked += 1;
      // Planned before the answer, which may never come.
      askLater();
      void checkAll();
      if (isAttended) whileAttended();
    }, pause);
  }

  /** The pauses begin anew. */
  function askSoon() {
    leftAt = Date.now();
    asked = 0;
    askLater();
  }

  return {
    /** The code of this order shows. */
    follow(payment: OpenPayment): void {
      followed.set(payment.orderNo, payment);
      store();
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

    /** Goes on with the orders of an earlier run of the app. */
    async resume(isWanted: () => boolean): Promise<void> {
      const stored = await getGlobalStorageManager()
        .get(STORAGE_KEY, STORED)
        .catch(() => null);
      if (!isWanted()) return;
      for (const payment of rowsOf(readPayment, stored)) {
        if (!followed.has(payment.orderNo)) followed.set(payment.orderNo, payment);
      }
      askSoon();
      void checkAll();
    },

    checkAll,

    /** The user has gone. What is stored waits for him. */
    stop(): void {
      clearTimeout(timer);
      followed.clear();
    },
  };
}
