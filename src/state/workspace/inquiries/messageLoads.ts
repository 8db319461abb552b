import {AppState} from 'react-native';
import {getInquirerMessages} from '@/api/inquirers';
import {pause} from '@/core/pause';
import {failureText} from '@/core/request/failureText';
import {isSignedOut, isSlow} from '@/onetalk/calls/OneTalkError';
import type {SessionDetail} from '@/onetalk/protocol';
import {getOneTalkAPI} from '@/onetalk/registry';
import {isInView} from '@/onetalk/sync/unreadNews';
import {handleSessionUpdated} from '@/onetalk/sync/uploads';
import type {StoreAccess} from '../storeAccess';
import {findListed} from './inquirerList';
import {forgetReply} from './keptReplies';
import {joinMessages, messageKeyOf, shownFormOf} from './messageRows';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquiryMessage, InquiryMessageMembers, SelectedInquirer} from './types';

const PAGE_SIZE = 10;
/** Between two questions to a page that does not answer. */
const ASK_AGAIN_MS = 1000;

export const emptyMessages = () =>
  ({
    aliMessages: [],
    aliConversation: 'coming',
    aliHistoryEnd: 'unknown',
    aliMessageLoading: false,
    aliMessageLoadingMore: false,
    aliMessagePage: 1,
    aliMessageTotal: 0,
  }) satisfies Partial<InquiryMessageMembers>;

type Loaded = Pick<InquiryMessageMembers, 'aliMessages' | 'aliMessagePage' | 'aliMessageTotal'>;

/** Whether the backend holds messages from before the shown ones. */
function hasOlderStored({aliMessages, aliMessagePage, aliMessageTotal}: Loaded): boolean {
  // The total leaves out the replies that only this device holds, and counts messages newer than the shown ones.
  const storedCount = aliMessages.filter(message => !message._tempId).length;
  return storedCount < aliMessageTotal && aliMessagePage * PAGE_SIZE < aliMessageTotal;
}

/** Whether there may be messages from before the shown ones, there or in the inbox page. */
export const hasOlderMessages = (
  state: Loaded & Pick<InquiryMessageMembers, 'aliConversation' | 'aliHistoryEnd'>,
): boolean =>
  hasOlderStored(state) || (state.aliConversation === 'here' && state.aliHistoryEnd !== 'reached');

export type MessageLoads = ReturnType<typeof createMessageLoads>;

/** Messages show as soon as the page or the backend has them. From the page they go on to the backend. */
export function createMessageLoads({get, set}: StoreAccess, progress: InquiryProgress) {
  /** Whether an answer about this inquirer may still be shown when it comes. */
  function whileShowing({ali_inquirer_id}: SelectedInquirer) {
    const isSameOpening = unchangedSince(progress, 'opening');
    return () => isSameOpening() && get().selectedAliInquirer?.ali_inquirer_id === ali_inquirer_id;
  }

  /** Gives the stored messages of one page, the oldest first; nothing when the request failed. */
  async function readStored({backend_inquirer_id: id}: SelectedInquirer, page: number) {
    if (!id) return undefined;
    try {
      const answer = await getInquirerMessages(Number(id), {page, pageSize: PAGE_SIZE});
      return {rows: (answer.data ?? []).reverse(), total: answer.total ?? 0, page: answer.page ?? page};
    } catch (failure) {
      console.error('[NavigationContext] loadBackendMessages error:', failure);
      return undefined;
    }
  }

  /** Gives the id of the newest stored message. */
  async function showStored(inquirer: SelectedInquirer): Promise<string | undefined> {
    const isShowing = whileShowing(inquirer);
    const answer = await readStored(inquirer, 1);
    if (!answer || !isShowing()) return undefined;
    set({
      aliMessages: joinShown(answer.rows),
      aliMessageTotal: answer.total,
      ...(answer.rows.length > 0 && {aliMessageLoading: false}),
    });
    return answer.rows.at(-1)?.ali_message_id;
  }

  /** Brings messages that were read into those that show. */
  function joinShown(rows: InquiryMessage[]): InquiryMessage[] {
    const {aliMessages} = get();
    const joined = joinMessages(rows, aliMessages);
    for (const {_tempId, _status} of aliMessages) {
      // It stood there as failed, and has turned up all the same.
      if (_status === 'error' && !joined.some(message => message._tempId === _tempId))
        forgetReply(_tempId, progress);
    }
    return joined;
  }

  /** The last message that the page has shown here. */
  let takenUpTo: string | undefined;

  const showDetail = ({messages, hasReachedTop}: SessionDetail) =>
    set({
      aliMessages: joinShown(messages.map(shownFormOf)),
      aliMessageLoading: false,
      aliConversation: 'here',
      ...(hasReachedTop && {aliHistoryEnd: 'reached'}),
    });

  /** Stores what the page shows. False when that was refused: the messages show all the same. */
  async function storeDetail(detail: SessionDetail): Promise<boolean> {
    try {
      return await handleSessionUpdated(detail);
    } catch (failure) {
      console.error('[NavigationContext] Failed to store session detail:', failureText(failure));
      return false;
    }
  }

  /** What was written between the stored messages and those that the page shows would be missing for good. */
  async function withoutGap(inquirer: SelectedInquirer, detail: SessionDetail, knownId: string | undefined) {
    const known = {...detail, hasReachedTop: undefined};
    const keys = new Set(detail.messages.map(({messageId}) => messageId));
    if (!knownId || keys.has(knownId) || detail.hasReachedTop || keys.size === 0) return known;
    const isShowing = whileShowing(inquirer);
    const more = await getOneTalkAPI()
      ?.scrollLoadHistoryToTop({...inquirer, knownId}, isShowing)
      .catch(() => null);
    if (!more) return {...detail, hasReachedTop: false};
    if (isShowing()) showDetail(more);
    return more;
  }

  /** Shows what the page has of the conversation. It is stored behind what was read before. */
  function take(
    inquirer: SelectedInquirer,
    detail: SessionDetail,
    newestStored?: Promise<string | undefined>,
  ) {
    const isShowing = whileShowing(inquirer);
    const isSameSeller = unchangedSince(progress, 'seller');
    showDetail(detail);
    takenUpTo = detail.lastMsgId;
    void progress.uploads(async () => {
      const knownId = await newestStored;
      if (!isSameSeller()) return;
      const isStored = await storeDetail(await withoutGap(inquirer, detail, knownId));
      if (!isStored || !isSameSeller()) return;
      progress.stored = {cid: detail.cid, lastMsgId: detail.lastMsgId};
      if (isShowing()) await showStored(inquirer);
    });
  }

  /** Opens the conversation in the page and takes its messages whenever they come, as long as it is shown here. */
  async function readPage(
    inquirer: SelectedInquirer,
    newestStored?: Promise<string | undefined>,
  ): Promise<void> {
    const isShowing = whileShowing(inquirer);
    while (isShowing()) {
      try {
        const detail = await getOneTalkAPI()?.loadSessionDetail(inquirer, isShowing);
        if (!isShowing()) return;
        if (detail) return take(inquirer, detail, newestStored);
        if (detail === null) return set({aliConversation: 'missing'});
      } catch (failure) {
        if (!isShowing()) return;
        if (isSignedOut(failure)) return set({aliConversation: 'signedOut'});
        console.error('[NavigationContext] syncAliStationMessages (full) error:', failure);
        if (!isSlow(failure)) return set({aliConversation: 'missing'});
      }
      await pause(ASK_AGAIN_MS);
    }
  }

  async function showOlderStored(inquirer: SelectedInquirer, page: number): Promise<void> {
    const isShowing = whileShowing(inquirer);
    const answer = await readStored(inquirer, page);
    if (!answer || !isShowing()) return;
    const {rows, total} = answer;
    const {aliMessages} = get();
    const shown = new Set(aliMessages.map(messageKeyOf));
    const newCount = rows.filter(row => !shown.has(messageKeyOf(row))).length;
    set({
      aliMessageTotal: total,
      ...(rows.length > 0 && {aliMessagePage: answer.page}),
      aliMessages: newCount === rows.length ? [...rows, ...aliMessages] : joinShown(rows),
    });
    // Messages that came since the opening push the held ones back, and this page would be asked for ever.
    const wasKnown = newCount === 0 && rows.length > 0;
    if (wasKnown && page * PAGE_SIZE < total) await showOlderStored(inquirer, page + 1);
  }

  /** Has the page go back until it shows something older, or its beginning. */
  async function showOlderOfPage(inquirer: SelectedInquirer): Promise<void> {
    const isShowing = whileShowing(inquirer);
    while (isShowing()) {
      const detail = await getOneTalkAPI()?.scrollLoadHistory(inquirer, isShowing);
      if (!detail || !isShowing()) return;
      const {length} = get().aliMessages;
      showDetail(detail);
      const hasGrown = get().aliMessages.length > length;
      const {hasReachedTop, isSilent = true} = detail;
      if (hasGrown) void progress.uploads(() => storeDetail({...detail, hasReachedTop: undefined}));
      else if (isSilent && !hasReachedTop) set({aliHistoryEnd: 'silent'});
      if (hasGrown || isSilent || hasReachedTop) return;
    }
  }

  /** Another message may come while the last one is being read. */
  let reading: Promise<void> | undefined;
  let isReadAgain = false;
  async function readNews(inquirer: SelectedInquirer) {
    do {
      isReadAgain = false;
      await readPage(inquirer);
    } while (isReadAgain);
  }
  function readAgain(inquirer: SelectedInquirer): Promise<void> {
    isReadAgain = true;
    reading ??= readNews(inquirer).finally(() => (reading = undefined));
    return reading;
  }

  const members: InquiryMessageMembers = {
    ...emptyMessages(),

    async loadMoreAliMessages() {
      const {selectedAliInquirer: inquirer, aliMessages, aliMessageLoadingMore} = get();
      if (!inquirer || aliMessageLoadingMore) return;
      const isShowing = whileShowing(inquirer);
      set({aliMessageLoadingMore: true});
      try {
        const storedCount = aliMessages.filter(message => !message._tempId).length;
        if (hasOlderStored(get())) await showOlderStored(inquirer, Math.floor(storedCount / PAGE_SIZE) + 1);
        else if (hasOlderMessages(get())) await showOlderOfPage(inquirer);
        // An import has added to what is stored.
        else await showStored(inquirer);
      } catch (failure) {
        console.error('[NavigationContext] loadMoreAliMessages error:', failure);
      }
      if (isShowing()) set({aliMessageLoadingMore: false});
    },

    async refreshAliInquirerMessages({ali_inquirer_id}) {
      const {selectedAliInquirer: inquirer, aliConversation, aliInquirers} = get();
      // What is still coming is read as it will be.
      if (!inquirer || inquirer.ali_inquirer_id !== ali_inquirer_id || aliConversation !== 'here') return;
      const lastMessageId = findListed(aliInquirers, ali_inquirer_id)?.sessionMeta.lastMsgId;
      // Nobody has seen it, so it stays unread.
      if (lastMessageId === takenUpTo || AppState.currentState === 'background') return;
      await readAgain(inquirer);
    },
  };

  return {
    members,
    showStored,
    readPage,
    storeDetail,
    /** The page was loaded anew and has nothing open, but what is read here is what it will be asked for next. */
    reopen() {
      const {selectedAliInquirer: inquirer, aliConversation} = get();
      const isSettled = aliConversation === 'here' || aliConversation === 'missing';
      if (inquirer && isSettled && !reading && isInView(inquirer.ali_inquirer_id)) void readAgain(inquirer);
    },
    /** The seller is signed in again. */
    resume() {
      const {selectedAliInquirer: inquirer, aliConversation} = get();
      if (!inquirer || aliConversation !== 'signedOut') return;
      set({aliConversation: 'coming'});
      void readPage(inquirer);
    },
  };
}
