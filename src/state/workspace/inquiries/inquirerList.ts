import {getInquirers, type Inquirer} from '@/api/inquirers';
import {phaseAfterFailure} from '@/core/loadPhase';
import {failureText} from '@/core/request/failureText';
import {isSignedOut} from '@/onetalk/calls/OneTalkError';
import {getOneTalkLoginState, learnSellerFrom} from '@/onetalk/loginState';
import type {PageApi} from '@/onetalk/pageApi';
import type {SessionMeta} from '@/onetalk/protocol';
import {getOneTalkAPI} from '@/onetalk/registry';
import {handleSessionsUpdatedBatch} from '@/onetalk/sync/uploads';
import type {StoreAccess} from '../storeAccess';
import {findListed} from './findListed';
import {mergeSessionsWithInquirers, type Stretch} from './mergeSessionsWithInquirers';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquirerListEnd, InquirerListItem, InquirerListMembers} from './types';

const STORED_PAGE_SIZE = 50;
/** A seller who reads elsewhere has that much patience with a mark that is out of date. */
const MARKS_EVERY_MS = 5 * 60_000;
/** Of the backend's inquirers. */
const PAGES_AT_ONCE = 4;

const endAt = (aliInquirersEnd: InquirerListEnd) => ({
  aliInquirersEnd,
  showNoNewInquirersTip: aliInquirersEnd === 'reached',
});

export const emptyInquirerList = () =>
  ({
    aliInquirers: [],
    aliInquirersPhase: 'unread',
    aliInquirerLoading: false,
    aliInquirerLoadingMore: false,
    aliInquirerTotal: 0,
    ...endAt('unknown'),
  }) satisfies Partial<InquirerListMembers>;

/** What the backend is told of a row. */
const storedFactsOf = ({ownerAliId, name, unreadCount, lastMessageContent}: SessionMeta) =>
  JSON.stringify([ownerAliId, name, unreadCount, lastMessageContent]);

/** The page is the list's only source. The backend merely learns of the rows. */
export function createInquirerListMembers(
  {get, set}: StoreAccess,
  progress: InquiryProgress,
): InquirerListMembers & {
  take(sessions: SessionMeta[], hasGrown?: boolean): void;
  redraw(row: SessionMeta): void;
} {
  let refreshes = 0;
  let marksCheckedAt = 0;

  function applyInquirerSessions(sessions: SessionMeta[], stretch: Stretch): boolean {
    // If they are another seller's, this empties the list that they are merged into.
    learnSellerFrom(sessions);
    // Only at the top does a page without rows say that there are none.
    const isEmpty = sessions.length === 0 && stretch !== 'further';
    const {list, changed} = isEmpty
      ? {list: [], changed: true}
      : mergeSessionsWithInquirers(sessions, get().aliInquirers, stretch);
    set({
      aliInquirers: list,
      aliInquirersPhase: 'read',
      aliInquirerTotal: list.length,
      ...(changed && endAt('unknown')),
    });
    storeSessionsBatch(sessions);
    return changed;
  }

  function storeSessionsBatch(sessions: SessionMeta[]) {
    const {storedFacts} = progress;
    const news = sessions.filter(row => row.cid && storedFacts.get(row.cid) !== storedFactsOf(row));
    if (news.length === 0) return;
    for (const row of news) storedFacts.set(row.cid!, storedFactsOf(row));
    const upload = handleSessionsUpdatedBatch(news)
      .catch((failure: unknown) => {
        console.error('[NavigationContext] Failed to store sessions:', failureText(failure));
        // They go along with the next ones.
        for (const row of news) storedFacts.delete(row.cid!);
      })
      .finally(() => {
        if (progress.listUpload === upload) progress.listUpload = undefined;
      });
    progress.listUpload = upload;
  }

  async function refresh(read: 'loadSessionList' | 'scrollLoadSessionListTop', failureLine: string) {
    // Its rows stay until the page has a list again: nobody has said that there are none.
    if (getOneTalkLoginState().isSignedOut) return;
    const isSameSeller = unchangedSince(progress, 'seller');
    const number = ++refreshes;
    set({aliInquirerLoading: true});
    try {
      const page = getOneTalkAPI();
      if (!page) throw new Error('OneTalk API not available');
      const sessions = await page[read]();
      if (!isSameSeller()) return;
      applyInquirerSessions(sessions, read === 'loadSessionList' ? 'top' : 'all');
      void checkMarks(page, sessions);
    } catch (failure) {
      // A page that went with its seller never answers, which is no news to anybody.
      if (!isSameSeller() || isSignedOut(failure)) return;
      console.error(failureLine, failure);
      set({aliInquirersPhase: phaseAfterFailure(get().aliInquirersPhase)});
      throw failure;
    } finally {
      if (number === refreshes) set({aliInquirerLoading: false});
    }
  }

  /**
   * The page tells by itself only of the rows on top. So those that were read elsewhere would stay marked further down.
   * Whoever opens a buyer meanwhile needs the page himself.
   */
  async function checkMarks(page: PageApi, top: SessionMeta[]): Promise<void> {
    if (Date.now() - marksCheckedAt < MARKS_EVERY_MS) return;
    const isFree = unchangedSince(progress, 'opening');
    const read = new Set<string>();
    const isMarked = ({id, unread_count}: InquirerListItem) => unread_count > 0 && !read.has(id);
    try {
      for (let rows = top; isFree();) {
        const last = rows.findLast(({cid}) => cid && !read.has(cid))?.cid;
        for (const {cid} of rows) read.add(String(cid));
        if (!last || !get().aliInquirers.some(isMarked)) {
          if (rows !== top) marksCheckedAt = Date.now();
          return;
        }
        rows = await page.scrollLoadSessionList({ali_inquirer_id: last});
        if (isFree()) applyInquirerSessions(rows, 'further');
      }
    } catch (failure) {
      console.warn('[NavigationContext] Failed to check the unread marks:', failureText(failure));
    }
  }

  /** Lists the rows that follow the anchor in the page. False when it has fetched none yet. */
  async function readOn(page: PageApi, anchor: string | null | undefined): Promise<boolean> {
    const isSameSeller = unchangedSince(progress, 'seller');
    const passed = new Set<typeof anchor>();
    // A new message takes the anchor to the page's top, and the rows behind it there are listed already.
    while (!passed.has(anchor)) {
      passed.add(anchor);
      const sessions = await page.scrollLoadSessionList(anchor ? {ali_inquirer_id: anchor} : undefined);
      if (!isSameSeller()) break;
      if (applyInquirerSessions(sessions, 'further')) return true;
      anchor = sessions.findLast(session => session.cid)?.cid ?? anchor;
    }
    return false;
  }

  /** The same, however long the page needs to fetch them. False where it gives no more. */
  async function readFurther(anchor: string | null | undefined): Promise<boolean> {
    const isSameSeller = unchangedSince(progress, 'seller');
    const lastRow = () => get().aliInquirers.at(-1);
    try {
      for (;;) {
        const page = getOneTalkAPI();
        if (!page) return false;
        if (await readOn(page, anchor)) return true;
        if (!isSameSeller()) return false;

        // It has kept silent before, and tells by itself if more comes.
        if (get().aliInquirersEnd === 'reached') return false;

        // The list can be pulled down meanwhile.
        set({...endAt('awaited'), aliInquirerLoadingMore: false});
        const last = lastRow()?.id;
        const hasGrown = await page.untilListGrows();
        if (!isSameSeller()) return false;
        if (lastRow()?.id !== last) return true;
        if (!hasGrown) {
          set(endAt('reached'));
          return false;
        }
        anchor = lastRow()?.ali_inquirer_id;
      }
    } catch (failure) {
      if (isSameSeller()) set(endAt('unknown'));
      throw failure;
    }
  }

  return {
    ...emptyInquirerList(),

    /** The page has told of its list by itself. */
    take(sessions, hasGrown) {
      applyInquirerSessions(sessions, 'top');
      const {aliInquirersEnd, aliInquirers, loadMoreAliInquirers} = get();
      if (hasGrown && aliInquirersEnd === 'reached')
        void loadMoreAliInquirers(aliInquirers.at(-1)?.ali_inquirer_id);
    },

    /** One listed row, wherever it stands. */
    redraw(row) {
      set({aliInquirers: mergeSessionsWithInquirers([row], get().aliInquirers).list});
      storeSessionsBatch([row]);
    },

    refreshAliInquirerList: () =>
      refresh('loadSessionList', '[NavigationContext] Failed to load initial sessions:'),
    async hardRefreshAliInquirerList() {
      const tag = '[NavigationContext] hardRefreshAliInquirerList:';
      await refresh('scrollLoadSessionListTop', `${tag} Failed to hard refresh Ali inquirers:`);
      console.info(`${tag} Successfully completed hard refresh`);
    },

    async loadMoreAliInquirers(lastAliId) {
      if (get().aliInquirerLoadingMore || get().aliInquirersEnd === 'awaited') return;
      const isSameSeller = unchangedSince(progress, 'seller');
      set({aliInquirerLoadingMore: true});
      try {
        await readFurther(lastAliId);
      } catch (failure) {
        console.error('Failed to load more inquirers from session list:', failure);
      }
      if (isSameSeller()) set({aliInquirerLoadingMore: false});
    },

    async seekAliInquirer(aliInquirerId, isWanted) {
      const isMissing = () => isWanted() && !findListed(get().aliInquirers, aliInquirerId);
      try {
        await get().refreshAliInquirerList();
        await get().readOnAliInquirers(isMissing);
      } catch (failure) {
        console.error('[NavigationContext] seekAliInquirer error:', failure);
      }
    },

    async readOnAliInquirers(isWanted, onRead) {
      const isSameSeller = unchangedSince(progress, 'seller');
      // Step by step, so that the list gets no gap.
      for (let goesOn = true; goesOn;) {
        const {aliInquirers, aliInquirersEnd} = get();
        const last = aliInquirers.at(-1);
        if (!last || aliInquirersEnd === 'reached' || !isWanted() || !isSameSeller()) return;
        goesOn = await readFurther(last.ali_inquirer_id);
        await onRead?.();
      }
    },

    async getAllInquirer(show = () => undefined) {
      // The rows that were listed last are on their way there.
      await progress.listUpload;
      const ownerAliId = getOneTalkLoginState().id ?? '';
      const read = (page: number) => getInquirers({page, pageSize: STORED_PAGE_SIZE, ownerAliId});
      const inquirers: Inquirer[] = [];
      const known = new Set<number>();
      for (let next = 1, count = 1; ;) {
        const pages = await Promise.all(Array.from({length: count}, (_, at) => read(next + at)));
        for (const row of pages.flatMap(({data}) => data)) {
          // A buyer who writes meanwhile moves the others, and some come twice.
          if (!known.has(row.id)) inquirers.push(row);
          known.add(row.id);
        }
        next += count;
        const {sentCount, total} = pages.at(-1)!;
        const restPages = total === undefined ? 1 : Math.ceil(total / STORED_PAGE_SIZE) - next + 1;
        const isLast = total === undefined ? sentCount < STORED_PAGE_SIZE : restPages <= 0;
        if (show([...inquirers]) === false || isLast || sentCount === 0) return inquirers;
        count = Math.min(PAGES_AT_ONCE, restPages);
      }
    },
  };
}
