import {getInquirer, resolveInquirerIdByAli} from '@/api/inquirers';
import {showToast} from '@/core/toast';
import {getOneTalkAPI} from '@/onetalk/registry';
import type {StoreAccess} from '../storeAccess';
import {inquirerTitle} from './inquirerTitle';
import type {MessageLoads} from './messageLoads';
import {unchangedSince, type InquiryProgress} from './progress';
import type {BuyerDataMembers, SelectedInquirer} from './types';

/** What the backend holds about a buyer beyond the shown messages: the whole history and the customer card. */
export function createBuyerDataMembers(
  {get}: StoreAccess,
  progress: InquiryProgress,
  {storeDetail}: MessageLoads,
): BuyerDataMembers {
  /** By backend id. A second quick action waits for the pull of the first. */
  const pulls = new Map<string, Promise<void>>();
  /** By backend id: those whose history was read as far back as the page gives it. It need not say that this is all. */
  const readBack = new Set<string>();

  async function pullWholeHistory(inquirer: SelectedInquirer) {
    const {ali_inquirer_id, backend_inquirer_id} = inquirer;
    const isSameSeller = unchangedSince(progress, 'seller');
    console.log('loadFullSessionMessages', ali_inquirer_id);
    const stored = await getInquirer(Number(backend_inquirer_id));
    console.log('[NavigationContext] inquirerDetail', stored?.id);
    if (!isSameSeller()) return;
    const isRead = stored?.fully_sync || readBack.has(backend_inquirer_id);
    // What is read of an open conversation is stored as it comes.
    const isOpen = get().selectedAliInquirer?.ali_inquirer_id === ali_inquirer_id;
    if (isRead && isOpen && get().aliConversation === 'here') {
      return console.log('[NavigationContext] Session is already fully synced');
    }

    showToast('会话尚未同步完成，Tessaly正在查看会话，请稍等', 'info');
    const page = getOneTalkAPI();
    const detail = await (isRead
      ? page?.loadSessionDetail(inquirer, isSameSeller)
      : page?.scrollLoadHistoryToTop(inquirer, isSameSeller));
    console.info('[NavigationContext] scrollLoadHistoryToTop result:', detail?.messages.length ?? null);
    if (!isSameSeller()) return;
    const shown = get().selectedAliInquirer;
    if (!detail) {
      // The page shows one conversation at a time, so it has stopped reading this one.
      if (shown && shown.ali_inquirer_id !== ali_inquirer_id)
        showToast(`已打开其他会话，Tessaly未能看完与${inquirerTitle(inquirer)}的会话`, 'info');
      return;
    }
    const upload = {...detail, hasReachedTop: isRead ? undefined : detail.hasReachedTop};
    if (!(await storeDetail(upload))) return;
    readBack.add(backend_inquirer_id);
    showToast('Tessaly已经查看完成，请继续提问', 'info');
  }

  return {
    async loadFullSessionMessages() {
      await progress.lookUp;
      const inquirer = get().selectedAliInquirer;
      if (!inquirer?.backend_inquirer_id) return;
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
