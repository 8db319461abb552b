import {getInquirers, type Inquirer} from '@/api/inquirers';
import {failureText} from '@/core/request/failureText';
import {getOneTalkLoginState, learnSellerFrom} from '@/onetalk/loginState';
import type {PageApi} from '@/onetalk/pageApi';
import type {SessionMeta} from '@/onetalk/protocol';
import {getOneTalkAPI, renewFailedPage} from '@/onetalk/registry';
import {handleSessionsUpdatedBatch} from '@/onetalk/sync/uploads';
import type {StoreAccess} from '../storeAccess';
import {mergeSessionsWithInquirers} from './mergeSessionsWithInquirers';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquirerListItem, InquirerListMembers} from './types';

const STORED_PAGE_SIZE = 50;
/** As far down as the page itself looks for a conversation. */
const SEEK_STEPS = 50;
/** A page that is slow to fetch its next rows looks like one that has no more. */
const LOOKS_AT_END = 4;

export const emptyInquirerList = () => ({
  aliInquirers: [],
  aliInquirerLoading: false,
  aliInquirerLoadingMore: false,
  aliInquirerTotal: 0,
  showNoNewInquirersTip: false,
});

export const findListed = (rows: readonly InquirerListItem[], aliInquirerId: string | number) =>
  rows.find(row => row.ali_inquirer_id === String(aliInquirerId));

/** The page is the list's only source. The backend merely learns of the rows. */
export function createInquirerListMembers(
  {get, set}: StoreAccess,
  progress: InquiryProgress,
): InquirerListMembers {
  let refreshes = 0;

  function applyInquirerSessions(sessions: SessionMeta[], replaceAll = false): boolean {
    if (sessions.length === 0) {
      set({aliInquirers: [], aliInquirerTotal: 0, showNoNewInquirersTip: true});
      return false;
    }
    // If they are another seller's, this empties the list that they are merged into.
    learnSellerFrom(sessions);
    const {list, changed} = mergeSessionsWithInquirers(sessions, get().aliInquirers, replaceAll);
    set({aliInquirers: list, aliInquirerTotal: list.length, showNoNewInquirersTip: !changed});
    storeSessionsBatch(sessions);
    return changed;
  }

  function storeSessionsBatch(sessions: SessionMeta[]) {
    const upload = handleSessionsUpdatedBatch(sessions)
      .catch((failure: unknown) =>
        console.error('[NavigationContext] Failed to store sessions:', failureText(failure)),
      )
      .finally(() => {
        if (progress.listUpload === upload) progress.listUpload = undefined;
      });
    progress.listUpload = upload;
  }

  async function refresh(read: 'loadSessionList' | 'scrollLoadSessionListTop', failureLine: string) {
    const page = getOneTalkAPI();
    if (!page || !getOneTalkLoginState().isLoggedIn) {
      applyInquirerSessions([]);
      return;
    }
    // The rows stay meanwhile, and the fresh page's first sync has them read again.
    if (renewFailedPage()) throw new Error('The inbox page had failed to load');

    const isSameSeller = unchangedSince(progress, 'seller');
    const number = ++refreshes;
    set({aliInquirerLoading: true});
    try {
      const sessions = await page[read]();
      if (isSameSeller()) applyInquirerSessions(sessions, read === 'scrollLoadSessionListTop');
    } catch (failure) {
      // A page that went with its seller never answers, which is no news to anybody.
      if (!isSameSeller()) return;
      console.error(failureLine, failure);
      throw failure;
    } finally {
      if (number === refreshes) set({aliInquirerLoading: false});
    }
  }

  /** Lists the rows that follow the anchor in the page. False when there are none. */
  async function readOn(page: PageApi, anchor: string | null | undefined): Promise<boolean> {
    const isSameSeller = unchangedSince(progress, 'seller');
    const passed = new Set<typeof anchor>();
    // A new message takes the anchor to the page's top, and the rows behind it there are listed already.
    while (!passed.has(anchor)) {
      passed.add(anchor);
      const sessions = await page.scrollLoadSessionList(anchor ? {ali_inquirer_id: anchor} : undefined);
      if (!isSameSeller()) break;
      if (applyInquirerSessions(sessions)) return true;
      anchor = sessions.findLast(session => session.cid)?.cid ?? anchor;
    }
    return false;
  }

  return {
    ...emptyInquirerList(),

    refreshAliInquirerList: () =>
      refresh('loadSessionList', '[NavigationContext] Failed to load initial sessions:'),
    async hardRefreshAliInquirerList() {
      const tag = '[NavigationContext] hardRefreshAliInquirerList:';
      await refresh('scrollLoadSessionListTop', `${tag} Failed to hard refresh Ali inquirers:`);
      console.info(`${tag} Successfully completed hard refresh`);
    },

    async loadMoreAliInquirers(lastAliId) {
      if (get().aliInquirerLoadingMore) return;
      const page = getOneTalkAPI();
      if (!page) {
        set({showNoNewInquirersTip: true});
        return;
      }
      const isSameSeller = unchangedSince(progress, 'seller');
      set({aliInquirerLoadingMore: true});
      try {
        await readOn(page, lastAliId);
      } catch (failure) {
        console.error('Failed to load more inquirers from session list:', failure);
      }
      if (isSameSeller()) set({aliInquirerLoadingMore: false});
    },

    async seekAliInquirer(aliInquirerId, isWanted) {
      const isSameSeller = unchangedSince(progress, 'seller');
      const goesOn = () => isWanted() && isSameSeller() && !findListed(get().aliInquirers, aliInquirerId);
      try {
        await get().refreshAliInquirerList();
        // Step by step, so that the list gets no gap.
        for (let step = 0, looks = 0; step < SEEK_STEPS && looks < LOOKS_AT_END && goesOn();) {
          const [page, last] = [getOneTalkAPI(), get().aliInquirers.at(-1)];
          if (!page || !last) return;
          const hasGrown = await readOn(page, last.ali_inquirer_id);
          if (hasGrown) step++;
          looks = hasGrown ? 0 : looks + 1;
        }
      } catch (failure) {
        console.error('[NavigationContext] seekAliInquirer error:', failure);
      }
    },

    async getAllInquirer() {
      const ownerAliId = getOneTalkLoginState().id ?? '';
      const inquirers: Inquirer[] = [];
      for (let page = 1; ; page += 1) {
        const {data, sentCount, total} = await getInquirers({page, pageSize: STORED_PAGE_SIZE, ownerAliId});
        inquirers.push(...data);
        const isLast = total === undefined ? sentCount < STORED_PAGE_SIZE : page * STORED_PAGE_SIZE >= total;
        if (isLast || sentCount === 0) return inquirers;
      }
    },
  };
}
