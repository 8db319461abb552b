import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import {unlockProspectCompanyContacts} from '@/api/prospects';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {normalizeCompanyKeyContactList} from './keyContacts';

type Progress = 'running' | 'paid';

/** By company. Kept outside the views: a card and the detail page show the same company's contacts. */
const progressStore = createStore<Readonly<Record<number, Progress | undefined>>>(() => ({}));

const setProgress = (companyId: number, progress?: Progress) =>
  progressStore.setState({[companyId]: progress});

const hasLockedContacts = ({key_contact}: ProspectCompany) =>
  normalizeCompanyKeyContactList(key_contact).some(({email_locked}) => email_locked);

/** Pays for the addresses of a company's contacts and brings them to the screen. */
export function useContactUnlocking(companyId: number) {
  const progress = useStore(progressStore, state => state[companyId]);
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);

  async function unlock() {
    const before = progressStore.getState()[companyId];
    if (before === 'running') return;
    setProgress(companyId, 'running');

    const isPaid = before === 'paid';
    if (!isPaid) {
      const {success, error} = await unlockProspectCompanyContacts(companyId);
      if (!success) {
        setProgress(companyId);
        showToast(error || '解锁失败，请稍后重试', 'error');
        return;
      }
      showToast('联系人邮箱已解锁', 'success');
    }
    const reload = refreshSpecificCompany(companyId);
    if (!isPaid) emitCrossPlatformEvent('credit_done', {});

    // Until the addresses are here the company counts as paid for, and another press only asks for them again.
    const company = await reload;
    setProgress(companyId, company && !hasLockedContacts(company) ? undefined : 'paid');
    if (!company && isPaid) showToast(NETWORK_ERROR_TEXT, 'error');
  }

  return {isUnlocking: progress === 'running', isPaid: progress === 'paid', unlock};
}
