import {getInquirer, resolveInquirerIdByAli} from '@/api/inquirers';
import {failureText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {getOneTalkAPI} from '@/onetalk/registry';
import {handleSessionUpdated} from '@/onetalk/sync/uploads';
import type {StoreAccess} from '../storeAccess';
import {unchangedSince, type InquiryProgress} from './progress';
import type {BuyerDataMembers, SelectedInquirer} from './types';

/** What the backend holds about a buyer beyond the shown messages: the whole history and the customer card. */
export function createBuyerDataMembers({get}: StoreAccess, progress: InquiryProgress): BuyerDataMembers {
  /** By backend id. A second quick action waits for the pull of the first. */
  const pulls = new Map<string, Promise<void>>();

  async function pullWholeHistory({ali_inquirer_id, backend_inquirer_id}: SelectedInquirer) {
    const isSameSeller = unchangedSince(progress, 'seller');
    console.log('loadFullSessionMessages', ali_inquirer_id);
    const stored = await getInquirer(Number(backend_inquirer_id));
    console.log('[NavigationContext] inquirerDetail', stored?.id);
    if (stored?.fully_sync) return console.log('[NavigationContext] Session is already fully synced');
    if (!isSameSeller()) return;

    showToast('会话尚未同步完成，Tessaly正在查看会话，请稍等', 'info');
    const detail = await getOneTalkAPI()?.scrollLoadHistoryToTop({ali_inquirer_id}, isSameSeller);
    console.info('[NavigationContext] scrollLoadHistoryToTop result:', detail?.messages.length ?? null);
    if (!detail || !isSameSeller()) return;
    try {
      if (await handleSessionUpdated(detail)) showToast('Tessaly已经查看完成，请继续提问', 'info');
    } catch (failure) {
      console.error('[NavigationContext] Failed to store full session detail:', failureText(failure));
    }
  }

  return {
    async loadFullSessionMessages() {
      const inquirer = get().selectedAliInquirer;
      if (!inquirer) return;
      const key = inquirer.backend_inquirer_id;
      const pull =
        pulls.get(key) ??
        pullWholeHistory(inquirer)
          .catch((failure: unknown) =>
            console.error('[NavigationContext] loadFullSessionMessages error:', failure),
          )
          .finally(() => pulls.delete(key));
      pulls.set(key, pull);
      await pull;
    },

    async syncCustomerDetailInfo() {
      const warn = (reason: string) => console.warn(`[NavigationContext] syncCustomerDetailInfo: ${reason}`);
      const inquirer = get().selectedAliInquirer;
      if (!inquirer) return warn('no selected inquirer');
      const page = getOneTalkAPI();
      if (!page) return warn('OneTalk API not available');

      const isSameSeller = unchangedSince(progress, 'seller');
      try {
        const detail = await page.getCustomerDetailInfo(inquirer);
        if (!detail) return warn('no session detail returned');
        if (isSameSeller() && (await handleSessionUpdated(detail))) {
          console.log('[NavigationContext] syncCustomerDetailInfo: customer detail synced successfully');
        }
      } catch (failure) {
        console.error('[NavigationContext] syncCustomerDetailInfo error:', failure);
        throw failure;
      }
    },

    async loadAliCustomerInfo() {
      const inquirer = get().selectedAliInquirer;
      if (!inquirer) throw new Error('No inquirer is selected');
      const backendId = await resolveInquirerIdByAli(inquirer);
      const stored = backendId === null ? undefined : await getInquirer(backendId);
      if (!stored) throw new Error('The backend does not know the inquirer');
      return stored;
    },
  };
}
