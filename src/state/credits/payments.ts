import type {ClientResult} from '@/api/results';
import type {PaymentStatus} from '@/api/credits';
import {aNumber, aText, needed, oneOf, orElse, recordOf, rowsOf} from '@/core/readers';
import {getGlobalStorageManager} from '@/core/storage/instances';

const HOUR_MS = 3_600_000;

/** While its code is on the screen. */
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
export type OnDecided = (isPaid: boolean, reason?: string) => void;

interface Followed {
  payment: OpenPayment;
  /** The dialogs that show it. */
  attendants: Set<OnDecided>;
  leftAt: number;
  asked: number;
  timer?: ReturnType<typeof setTimeout>;
}

interface PaymentsOptions {
  ask: (orderNo: string) => Promise<ClientResult<PaymentStatus>>;
  onPaid: (payment: OpenPayment) => Promise<unknown>;
}

const readPayment = recordOf<OpenPayment>({
  orderNo: needed(aText),
  kind: orElse(oneOf('points', 'vip'), 'points'),
  placedAt: needed(aNumber),
});

/** Follows each order until it is decided, whatever becomes of its dialog: who has scanned a code may pay it yet. */
export function createPayments({ask, onPaid}: PaymentsOptions) {
  const followed = new Map<string, Followed>();

  function store() {
    const payments = [...followed.values()].map(({payment}) => payment);
    const storage = getGlobalStorageManager();
    const written =
      payments.length > 0 ? storage.set(STORAGE_KEY, payments, STORED) : storage.remove(STORAGE_KEY, STORED);
    written.catch(failure => console.warn('[payment] The open orders were not stored:', failure));
  }

  function forget(order: Followed) {
    clearTimeout(order.timer);
    followed.delete(order.payment.orderNo);
    store();
  }

  async function check(order: Followed) {
    const {payment, attendants} = order;
    const isVoid = Date.now() - payment.placedAt > CODE_LASTS_MS;
    const {data, noAnswer} = await ask(payment.orderNo);
    // Another question may have settled it meanwhile.
    if (followed.get(payment.orderNo) !== order) return;
    const isPaid = data?.status === 'success';
    const isDecided = isPaid || data?.status === 'failed';
    // It may have been paid in time, while this device slept: only an answer makes it void.
    if (!isDecided && (!isVoid || noAnswer)) return;
    forget(order);
    for (const tell of attendants) tell(isPaid, isDecided ? undefined : '二维码已过期，请重新下单');
    if (isPaid) await onPaid(payment);
  }

  function askLater(order: Followed) {
    clearTimeout(order.timer);
    const isAttended = order.attendants.size > 0;
    if (!isAttended && Date.now() - order.leftAt > FOLLOWED_FOR_MS) return;
    const pause = isAttended ? ATTENDED_MS : PAUSES_MS[Math.min(order.asked, PAUSES_MS.length - 1)];
    order.timer = setTimeout(() => {
      order.asked += 1;
      // Planned before the answer, which may never come.
      askLater(order);
      void check(order);
    }, pause);
  }

  function follow(payment: OpenPayment): Followed {
    const known = followed.get(payment.orderNo);
    if (known) return known;
    const order: Followed = {payment, attendants: new Set(), leftAt: Date.now(), asked: 0};
    followed.set(payment.orderNo, order);
    askLater(order);
    return order;
  }

  return {
    /** Asks often, for a dialog that shows the code, until the result is called. `onDecided` hears how it ends. */
    attend(payment: OpenPayment, onDecided: OnDecided): () => void {
      const order = follow(payment);
      store();
      order.attendants.add(onDecided);
      askLater(order);
      return () => {
        order.attendants.delete(onDecided);
        if (followed.get(payment.orderNo) !== order) return;
        Object.assign(order, {leftAt: Date.now(), asked: 0});
        askLater(order);
      };
    },

    /** Goes on with the orders of an earlier run of the app. */
    async resume(isWanted: () => boolean): Promise<void> {
      const stored = await getGlobalStorageManager()
        .get(STORAGE_KEY, STORED)
        .catch(() => null);
      if (isWanted()) rowsOf(readPayment, stored).forEach(payment => void check(follow(payment)));
    },

    /** Asks for each at once. */
    checkAll(): void {
      for (const order of followed.values()) void check(order);
    },

    /** The user has gone. What is stored waits for him. */
    stop(): void {
      for (const {timer} of followed.values()) clearTimeout(timer);
      followed.clear();
    },
  };
}
