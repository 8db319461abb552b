import {use} from 'react';
import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import {unlockProspectCompanyContacts} from '@/api/prospects';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {NETWORK_ERROR_TEXT, refusalText} from '@/core/request/failureText';
import {lostActionText, traceLostAction} from '@/core/request/lostAnswer';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {CreditContext} from '@/state/credits/CreditProvider';
import {findPointsRefusal} from '@/state/credits/refusal';
import {CustomerContext, useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {useRetryByItself} from '@/ui/states/useRetryByItself';
import {normalizeCompanyKeyContactList} from './keyContacts';

/** The price of one company's contacts, however many there are. */
export const UNLOCK_POINTS = 50;

/** "unclear": the answer to a payment was lost. */
type Progress = 'running' | 'paid' | 'unclear';

/** By user and company. Kept outside the views: a card and the detail page show the same company's contacts. */
const progressStore = createStore<Readonly<Record<string, Progress | undefined>>>(() => ({}));

const setProgress = (key: string, progress?: Progress) => progressStore.setState({[key]: progress});

const hasLockedContacts = ({key_contact}: ProspectCompany) =>
  normalizeCompanyKeyContactList(key_contact).some(({email_locked}) => email_locked);

function tell(isOpen: boolean | undefined, reason?: string): void {
  if (isOpen) showToast('联系人邮箱已解锁', 'success');
  else showToast(lostActionText(isOpen, reason), 'error');
}

/** Pays for the addresses of a company's contacts and brings them to the screen. */
export function useContactUnlocking(companyId: number) {
  const key = `${useAuthContext(auth => auth.authData?.userId)} ${companyId}`;
  const progress = useStore(progressStore, state => state[key]);
  const book = use(CustomerContext);
  const credits = use(CreditContext);
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);

  useRetryByItself(progress === 'paid', () => refreshSpecificCompany(companyId));

  /** Until any load brings the addresses, also when no view is left. Contacts that are found later cost anew. */
  function markPaid() {
    setProgress(key, 'paid');
    const stop = book?.subscribe(({companies}) => {
      const company = companies.find(({id}) => id === companyId);
      if (!company || hasLockedContacts(company)) return;
      stop?.();
      if (progressStore.getState()[key] === 'paid') setProgress(key);
    });
  }

  /** Reads the company again; nothing when that fails. */
  async function hasOpened(): Promise<boolean | undefined> {
    const company = await refreshSpecificCompany(companyId);
    return company ? !hasLockedContacts(company) : undefined;
  }

  /** A refusal names the one who can do something about missing points. */
  async function findReason(error?: string): Promise<string> {
    await credits?.getState().refreshCredit();
    return (
      (credits && findPointsRefusal(UNLOCK_POINTS, credits.getState())) ??
      refusalText(error, '解锁失败，请稍后重试')
    );
  }

  async function unlock() {
    const before = progressStore.getState()[key];
    if (before === 'running') return;
    setProgress(key, 'running');

    if (before === 'unclear') {
      const isOpen = await hasOpened();
      if (isOpen !== false) {
        setProgress(key, isOpen ? undefined : 'unclear');
        return tell(isOpen);
      }
    }

    const isPaid = before === 'paid';
    if (!isPaid) {
      const {success, error, noAnswer} = await unlockProspectCompanyContacts(companyId);
      const isOpen = noAnswer ? await traceLostAction(hasOpened) : success;
      if (!isOpen) {
        setProgress(key, isOpen === undefined ? 'unclear' : undefined);
        return tell(isOpen, noAnswer ? error : await findReason(error));
      }
      tell(true);
    }
    const reload = refreshSpecificCompany(companyId);
    if (!isPaid) emitCrossPlatformEvent('credit_done', {});

    // Until the addresses are here the company counts as paid for, and another press only asks for them again.
    const company = await reload;
    if (company && !hasLockedContacts(company)) setProgress(key);
    else if (isPaid) setProgress(key, 'paid');
    else markPaid();
    if (!company && isPaid) showToast(NETWORK_ERROR_TEXT, 'error');
  }

  return {isUnlocking: progress === 'running', isPaid: progress === 'paid', unlock};
}
