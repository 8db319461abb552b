import {use, useEffect} from 'react';
import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import {unlockProspectCompanyContacts} from '@/api/prospects';
import {settled} from '@/api/settled';
import {createDrafts} from '@/core/drafts/createDrafts';
import {saveDrafts} from '@/core/drafts/keptDrafts';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {aFlag, aNumber, aText, listOf, orElse, recordOf} from '@/core/readers';
import {goneText, NETWORK_ERROR_TEXT, refusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {showDialog} from '@/device/dialog';
import {CreditContext} from '@/state/credits/CreditProvider';
import {findPointsRefusal} from '@/state/credits/refusal';
import {useCustomerContext, useCustomerStore} from '@/state/customers/CustomerContext';
import {useRetryByItself} from '@/ui/states/useRetryByItself';
import {hasAddress, isForSale, normalizeCompanyKeyContactList, type CompanyKeyContact} from './keyContacts';

/** The price of one company's contacts, however many there are. */
export const UNLOCK_POINTS = 50;

/**
 * Reads a company before its owner pays for something about it: his other devices, or an answer, may have brought that
 * since. What is there then shows by itself. Tells whether it is still missing.
 */
function useLook(companyId: number) {
  const book = useCustomerStore();
  return async (isThere: (contacts: CompanyKeyContact[]) => boolean, thereText: string): Promise<boolean> => {
    const company = await book.getState().refreshSpecificCompany(companyId);
    const isFound = company && isThere(normalizeCompanyKeyContactList(company.key_contact));
    const isGone = !company && book.getState().missingPhases[companyId] === 'read';
    if (isFound) showToast(thereText, 'success');
    else if (!company) showToast(isGone ? goneText('潜客', true) : NETWORK_ERROR_TEXT, 'error');
    return isFound === false;
  };
}

/** Whether the assistant still has to look for people with an address. */
export function useMiningCheck(companyId: number): () => Promise<boolean> {
  const isMissing = useLook(companyId);
  return () => isMissing(contacts => contacts.some(hasAddress), '该公司的联系人已挖掘');
}

/** By user and company. Kept outside the views: a card and the detail page show the same company's contacts. */
const runningStore = createStore<Readonly<Record<string, boolean>>>(() => ({}));

interface Payment {
  /** The contacts whose addresses were bought, as they stood there before. */
  offers: string[];
  at: number;
  /** Another payment is under way, or its answer was lost. */
  isUnanswered?: boolean;
  /** The points that he had before that one. Absent until its traces were looked for, and where nobody knows them. */
  pointsBefore?: number;
}

/** Several may have one name. What is shown of a locked address tells them apart. */
const offerOf = ({name, email}: CompanyKeyContact) => `${name} ${email}`;

/**
 * By user and company, until the addresses are open. What is read before that, after a restart too, may be the record
 * from before the payment, and offering that for sale would take the points twice.
 */
const payments = createDrafts(
  'contactPayment',
  recordOf<Payment>({
    offers: orElse(listOf(aText), []),
    at: orElse(aNumber, 0),
    isUnanswered: aFlag,
    pointsBefore: aNumber,
  }),
);

const areOpen = (contacts: CompanyKeyContact[]) => !contacts.some(isForSale);

/** Whether all that is locked has been bought. What is found later costs anew. */
const isAwaited = (payment: Payment | undefined, contacts: CompanyKeyContact[]) =>
  !areOpen(contacts) &&
  contacts.filter(isForSale).every(contact => payment?.offers.includes(offerOf(contact)));

/** Pays for the addresses of a company's contacts and brings them to the screen. */
export function useContactUnlocking(companyId: number, contacts: CompanyKeyContact[]) {
  const key = `${useAuthContext(auth => auth.authData?.userId)} ${companyId}`;
  const isUnlocking = useStore(runningStore, state => state[key] === true);
  const payment = payments.useDraft(key);
  const isPaid = isAwaited(payment, contacts);
  const credits = use(CreditContext);
  const book = useCustomerStore();
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);
  const isMissing = useLook(companyId);

  useRetryByItself(isPaid, () => refreshSpecificCompany(companyId));

  // Whatever has brought them. A record without contacts tells nothing of their addresses.
  const haveCome = payment !== undefined && contacts.length > 0 && areOpen(contacts);
  useEffect(() => {
    if (haveCome) payments.write(key, undefined);
  }, [haveCome, key]);

  /** A refusal names the one who can do something about missing points. */
  async function findReason(error?: string): Promise<string> {
    await credits?.getState().refreshCredit();
    return (
      (credits && findPointsRefusal(UNLOCK_POINTS, credits.getState())) ??
      refusalText(error, '解锁失败，请稍后重试')
    );
  }

  /** Whether a payment without an answer may have taken points. Only a balance that has not moved tells that it has not. */
  async function mayBePaid(pointsBefore?: number): Promise<boolean> {
    if (!credits || pointsBefore === undefined) return true;
    return !(await credits.getState().refreshCredit()) || credits.getState().credit !== pointsBefore;
  }

  async function pay(offers: string[]) {
    const former = payments.read(key);
    const begun = {offers: [], at: 0, ...former, isUnanswered: true, pointsBefore: undefined};
    payments.write(key, begun);
    // For other windows, and should the app end now.
    await saveDrafts();
    const purse = credits?.getState();
    const pointsBefore = purse?.accountPhase === 'read' ? purse.credit : undefined;
    const {success, error, noAnswer} = await settled(unlockProspectCompanyContacts(companyId), async () => {
      const company = await refreshSpecificCompany(companyId);
      // A record without contacts tells nothing of their addresses.
      if (!company?.key_contact?.length) return undefined;
      if (areOpen(normalizeCompanyKeyContactList(company.key_contact))) return company;
      return (await mayBePaid(pointsBefore)) ? undefined : false;
    });
    if (!success) {
      // Another window may have paid in the meantime.
      if (payments.read(key) === begun) payments.write(key, noAnswer ? {...begun, pointsBefore} : former);
      return showToast((noAnswer && error) || (await findReason(error)), 'error');
    }
    showToast('联系人邮箱已解锁', 'success');
    payments.write(key, {offers, at: Date.now()});
    const reload = refreshSpecificCompany(companyId);
    emitCrossPlatformEvent('credit_done', {});
    await reload;
  }

  async function unlock(isRepetition = false) {
    if (runningStore.getState()[key]) return;
    runningStore.setState({[key]: true});
    if (await isMissing(areOpen, '联系人邮箱已解锁')) {
      const company = book.getState().companies.find(({id}) => id === companyId);
      const locked = normalizeCompanyKeyContactList(company?.key_contact).filter(isForSale);
      // Another window may have paid in the meantime.
      const last = payments.read(key);
      if (!isAwaited(last, locked)) {
        if (isRepetition || !last?.isUnanswered || !(await mayBePaid(last.pointsBefore)))
          await pay(locked.map(offerOf));
        else
          showDialog(
            '确认再次解锁',
            '上一次解锁没有收到答复，小鱼干可能已经扣除。请先核对，确定要再次解锁吗？',
            [
              {text: '取消', style: 'cancel'},
              {text: '再次解锁', onPress: () => void unlock(true)},
            ],
          );
      }
    }
    runningStore.setState({[key]: false});
  }

  return {isUnlocking, paidAt: isPaid ? payment?.at : undefined, unlock};
}
