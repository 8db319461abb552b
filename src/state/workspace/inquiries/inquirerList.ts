import {getInquirers, type Inquirer} from '@/api/inquirers';
import {failureText} from '@/core/request/failureText';
import {getOneTalkLoginState} from '@/onetalk/loginState';
import type {SessionMeta} from '@/onetalk/protocol';
import {getOneTalkAPI} from '@/onetalk/registry';
import {handleSessionsUpdatedBatch} from '@/onetalk/sync/uploads';
import type {StoreAccess} from '../storeAccess';
import {mergeSessionsWithInquirers} from './mergeSessionsWithInquirers';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquirerListMembers} from './types';

const STORED_PAGE_SIZE = 50;

export const emptyInquirerList = () => ({
  aliInquirers: [],
  aliInquirerLoading: false,
  aliInquirerLoadingMore: false,
  aliInquirerTotal: 0,
  showNoNewInquirersTip: false,
});

/** The page is the list's only source. The backend merely learns of the rows. */
export function createInquirerListMembers(
  {get, set}: StoreAccess,
  progress: InquiryProgress,
): InquirerListMembers {
  let refreshes = 0;

  function applyInquirerSessions(sessions: SessionMeta[], replaceAll = false) {
    if (sessions.length === 0) {
      set({aliInquirers: [], aliInquirerTotal: 0, showNoNewInquirersTip: true});
      return;
    }
    const {list, changed} = mergeSessionsWithInquirers(sessions, get().aliInquirers, replaceAll);
    set({aliInquirers: list, aliInquirerTotal: list.length, showNoNewInquirersTip: !changed});
    storeSessionsBatch(sessions);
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

  return {
    ...emptyInquirerList(),

    refreshAliInquirerList: () =>
      refresh('loadSessionList', '[NavigationContext] Failed to load initial sessions:'),
    hardRefreshAliInquirerList: () =>
      refresh(
        'scrollLoadSessionListTop',
        '[NavigationContext] hardRefreshAliInquirerList: Failed to hard refresh Ali inquirers:',
      ),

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
        const sessions = await page.scrollLoadSessionList(
          lastAliId ? {ali_inquirer_id: lastAliId} : undefined,
        );
        if (isSameSeller()) applyInquirerSessions(sessions);
      } catch (failure) {
        console.error('Failed to load more inquirers from session list:', failure);
      }
      if (isSameSeller()) set({aliInquirerLoadingMore: false});
    },

    async getAllInquirer() {
      const ownerAliId = getOneTalkLoginState().id ?? '';
      const inquirers: Inquirer[] = [];
      for (let page = 1; ; page += 1) {
        const {data, total} = await getInquirers({page, pageSize: STORED_PAGE_SIZE, ownerAliId});
        inquirers.push(...data);
        if (data.length < STORED_PAGE_SIZE || inquirers.length >= (total ?? Infinity)) return inquirers;
      }
    },
  };
}
