import {use} from 'react';
import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import {unlockProspectCompanyContacts} from '@/api/prospects';
import {settled} from '@/api/settled';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {goneText, NETWORK_ERROR_TEXT, refusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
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

/** "paid": the addresses are the user's, and on their way. */
type Progress = 'running' | 'paid';

/** By user and company. Kept outside the views: a card and the detail page show the same company's contacts. */
const progressStore = createStore<Readonly<Record<string, Progress | undefined>>>(() => ({}));

const areOpen = (contacts: CompanyKeyContact[]) => !contacts.some(isForSale);

/** Pays for the addresses of a company's contacts and brings them to the screen. */
export function useContactUnlocking(companyId: number) {
  const key = `${useAuthContext(auth => auth.authData?.userId)} ${companyId}`;
  const progress = useStore(progressStore, state => state[key]);
  const setProgress = (now?: Progress) => progressStore.setState({[key]: now});
  const credits = use(CreditContext);
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);
  const isMissing = useLook(companyId);

  async function bringPaid() {
    if (await refreshSpecificCompany(companyId)) setProgress();
  }
  useRetryByItself(progress === 'paid', bringPaid);

  /** A refusal names the one who can do something about missing points. */
  async function findReason(error?: string): Promise<string> {
    await credits?.getState().refreshCredit();
    return (
      (credits && findPointsRefusal(UNLOCK_POINTS, credits.getState())) ??
      refusalText(error, '解锁失败，请稍后重试')
    );
  }

  async function pay() {
    const {success, error, noAnswer} = await settled(unlockProspectCompanyContacts(companyId), async () => {
      const company = await refreshSpecificCompany(companyId);
      return company ? areOpen(normalizeCompanyKeyContactList(company.key_contact)) && company : undefined;
    });
    if (!success) {
      showToast((noAnswer && error) || (await findReason(error)), 'error');
      return setProgress();
    }
    showToast('联系人邮箱已解锁', 'success');
    setProgress('paid');
    const reload = bringPaid();
    emitCrossPlatformEvent('credit_done', {});
    await reload;
  }

  async function unlock() {
    if (progressStore.getState()[key]) return;
    setProgress('running');
    if (await isMissing(areOpen, '联系人邮箱已解锁')) await pay();
    else setProgress();
  }

  return {isUnlocking: progress === 'running', isPaid: progress === 'paid', unlock};
}
