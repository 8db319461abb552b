import {getInquirerMessages, type InquirerMessage} from '@/api/inquirers';
import {failureText} from '@/core/request/failureText';
import {getOneTalkAPI} from '@/onetalk/registry';
import {handleSessionUpdated} from '@/onetalk/sync/uploads';
import type {StoreAccess} from '../storeAccess';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquiryMessage, InquiryMessageMembers} from './types';

const PAGE_SIZE = 10;

export const emptyMessages = () => ({
  aliMessages: [],
  aliMessageLoading: false,
  aliMessageLoadingMore: false,
  aliMessagePage: 1,
  aliMessageTotal: 0,
  isAliConversationMissing: false,
});

/** Whether the backend holds messages from before the shown ones. */
export function hasOlderMessages({
  aliMessages,
  aliMessagePage,
  aliMessageTotal,
}: InquiryMessageMembers): boolean {
  // The total leaves out the replies that only this device holds, and counts messages newer than the shown ones.
  const storedCount = aliMessages.filter(message => !message._tempId).length;
  return storedCount < aliMessageTotal && aliMessagePage * PAGE_SIZE < aliMessageTotal;
}

/** The rows of a stored page that go before the held ones, the oldest first. */
function newRowsOf(newestFirst: readonly InquirerMessage[], held: readonly InquiryMessage[]) {
  const ids = new Set(held.map(message => message.id));
  // What stands before a held row has come since the opening, and does not belong on top.
  const start = Math.max(
    newestFirst.findIndex(({id}) => ids.has(id)),
    0,
  );
  return newestFirst
    .slice(start)
    .reverse()
    .filter(({id}) => !ids.has(id) && ids.add(id));
}

export type MessageLoads = ReturnType<typeof createMessageLoads>;

/** Messages go from the page to the backend, and are shown as the backend holds them. */
export function createMessageLoads({get, set}: StoreAccess, progress: InquiryProgress) {
  /** Whether an answer about this inquirer may still be shown when it comes. */
  function whileShowing(backendId: string) {
    const isSameOpening = unchangedSince(progress, 'opening');
    return () => isSameOpening() && get().selectedAliInquirer?.backend_inquirer_id === backendId;
  }

  /** Stores what the page shows of a conversation, and gives the id of its last message. Fails when the page does. */
  async function syncAliStationMessages(ali_inquirer_id: string, mode: 'full' | 'incremental') {
    const page = getOneTalkAPI();
    if (!page) {
      console.warn('[NavigationContext] OneTalk API not available');
      return undefined;
    }
    const isSameSeller = unchangedSince(progress, 'seller');
    const isSameOpening = unchangedSince(progress, 'opening');
    const pull = mode === 'full' ? page.loadSessionDetail : page.scrollLoadHistory;
    const detail = await pull({ali_inquirer_id}, isSameOpening).catch((failure: unknown) => {
      console.error(`[NavigationContext] syncAliStationMessages (${mode}) error:`, failure);
      if (mode === 'full' && isSameOpening()) set({isAliConversationMissing: true});
      throw failure;
    });
    if (mode === 'full' && isSameOpening()) set({isAliConversationMissing: !detail});
    if (!detail || !isSameSeller()) return undefined;
    try {
      return (await handleSessionUpdated(detail)) ? detail.lastMsgId : undefined;
    } catch (failure) {
      console.error('[NavigationContext] Failed to store session detail:', failureText(failure));
      return undefined;
    }
  }

  /** Gives nothing when the request failed, or when somebody else is shown by now. */
  async function loadBackendMessages(backendId: string, page: number) {
    const isShowing = whileShowing(backendId);
    if (!isShowing()) return undefined;
    progress.currentInquirerKey = backendId;
    try {
      const answer = await getInquirerMessages(Number(backendId), {page, pageSize: PAGE_SIZE});
      if (!isShowing()) return undefined;
      return {rows: answer.data ?? [], total: answer.total ?? 0, page: answer.page ?? page};
    } catch (failure) {
      console.error('[NavigationContext] loadBackendMessages error:', failure);
      return undefined;
    }
  }

  /** Replaces what was `held` when the load was asked for. Replies written since, or not sent, are on no page, and stay. */
  async function loadNewestPage(backendId: string, held: readonly InquiryMessage[]) {
    const isShowing = whileShowing(backendId);
    if (!isShowing()) return;
    set({aliMessageLoading: true, aliMessagePage: 1});
    const answer = await loadBackendMessages(backendId, 1);
    if (!isShowing()) return;

    const replaced = new Set(held.map(({id}) => id));
    const written = get().aliMessages.filter(
      ({id, _tempId, _status}) => _status || (_tempId && !replaced.has(id)),
    );
    set({
      aliMessageLoading: false,
      ...(answer && {aliMessageTotal: answer.total}),
      ...(answer?.rows.length && {aliMessages: [...newRowsOf(answer.rows, []), ...written]}),
    });
  }

  async function loadOlderPage(backendId: string, page: number): Promise<void> {
    const answer = await loadBackendMessages(backendId, page);
    if (!answer) return;
    const older = newRowsOf(answer.rows, get().aliMessages);
    set({
      aliMessageTotal: answer.total,
      ...(answer.rows.length > 0 && {aliMessagePage: answer.page}),
      ...(older.length > 0 && {aliMessages: [...older, ...get().aliMessages]}),
    });
    // Messages that came since the opening push the held ones back, and this page would be asked for ever.
    const wasKnown = older.length === 0 && answer.rows.length > 0;
    if (wasKnown && page * PAGE_SIZE < answer.total) await loadOlderPage(backendId, page + 1);
  }

  const members: InquiryMessageMembers = {
    ...emptyMessages(),

    async loadMoreAliMessages() {
      const {selectedAliInquirer: inquirer, aliMessages, aliMessageLoadingMore} = get();
      if (!inquirer || aliMessageLoadingMore) return;
      const isShowing = whileShowing(inquirer.backend_inquirer_id);
      set({aliMessageLoadingMore: true});
      try {
        await syncAliStationMessages(inquirer.ali_inquirer_id, 'incremental');
        if (isShowing())
          await loadOlderPage(inquirer.backend_inquirer_id, Math.floor(aliMessages.length / PAGE_SIZE) + 1);
      } catch (failure) {
        console.error('[NavigationContext] loadMoreAliMessages error:', failure);
      }
      if (isShowing()) set({aliMessageLoadingMore: false});
    },

    async refreshAliInquirerMessages({ali_inquirer_id, backend_inquirer_id}) {
      if (!ali_inquirer_id || !backend_inquirer_id) {
        console.error('[NavigationContext] refreshAliInquirerMessages: missing required fields');
        return;
      }
      const {aliMessages} = get();
      try {
        await syncAliStationMessages(ali_inquirer_id, 'full');
        await loadNewestPage(backend_inquirer_id, aliMessages);
      } catch (failure) {
        console.error('[NavigationContext] refreshAliInquirerMessages error:', failure);
      }
    },
  };

  return {members, syncAliStationMessages, loadNewestPage};
}
