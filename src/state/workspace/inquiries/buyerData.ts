import {getInquirer, resolveInquirerIdByAli} from '@/api/inquirers';
import {getOneTalkAPI} from '@/onetalk/registry';
import type {StoreAccess} from '../storeAccess';
import type {MessageLoads} from './messageLoads';
import {unchangedSince, type InquiryProgress} from './progress';
import type {BuyerDataMembers} from './types';
import type {PullHistory} from './wholeHistory';

/** What the backend holds about a buyer beyond the shown messages: the whole history and the customer card. */
export function createBuyerDataMembers(
  {get}: StoreAccess,
  progress: InquiryProgress,
  {storeDetail}: MessageLoads,
  pullHistory: PullHistory,
): BuyerDataMembers {
  return {
    async loadFullSessionMessages() {
      await progress.lookUp;
      const inquirer = get().selectedAliInquirer;
      if (!inquirer?.backend_inquirer_id) return;
      await pullHistory(inquirer);
    },

    aliCardsStored: 0,
    async syncCustomerDetailInfo() {
      const warn = (reason: string) => console.warn(`[NavigationContext] syncCustomerDetailInfo: ${reason}`);
      const inquirer = get().selectedAliInquirer;
      if (!inquirer) return warn('no selected inquirer');
      const page = getOneTalkAPI();
      if (!page) return warn('OneTalk API not available');

      const isSameSeller = unchangedSince(progress, 'seller');
      const isWanted = () =>
        isSameSeller() && get().selectedAliInquirer?.ali_inquirer_id === inquirer.ali_inquirer_id;
      try {
        // The card comes first, and need not wait for the activity.
        for (const withActivity of [false, true]) {
          const detail = await page.getCustomerDetailInfo(inquirer, {withActivity, isWanted});
          if (!detail || !isWanted()) return warn('no session detail returned');
          await storeDetail(detail);
          if (!detail.customerCardInfo || detail.customerActivity) return;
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
