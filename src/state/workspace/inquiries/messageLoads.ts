import {AppState} from 'react-native';
import {getInquirerMessages} from '@/api/inquirers';
import {pause} from '@/core/pause';
import {isSameValue} from '@/core/sameValue';
import {failureText} from '@/core/request/failureText';
import {isSignedOut, isSlow} from '@/onetalk/calls/OneTalkError';
import {getOneTalkLoginState} from '@/onetalk/loginState';
import type {SessionDetail, SessionMessage, SessionMeta} from '@/onetalk/protocol';
import {getOneTalkAPI} from '@/onetalk/registry';
import {noteShown, writerOf} from '@/onetalk/sync/unreadNews';
import {isInView} from '@/onetalk/sync/unseen';
import {handleSessionUpdated} from '@/onetalk/sync/uploads';
import type {StoreAccess} from '../storeAccess';
import {findListed} from './findListed';
import {keepReplies, repliesTo, statusOf, type Reply} from './keptReplies';
import {isNew, matchReplies, OWN_ID_AFTER_MS, type Talk} from './matchReplies';
import {copyOf, joinMessages, messageKeyOf, shownFormOf} from './messageRows';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquiryMessage, InquiryMessageMembers, SelectedInquirer} from './types';

const PAGE_SIZE = 10;
/** So many messages tell where a reply stands. */
const LAST_SHOWN = 30;
/** Between two questions to a page that does not answer. */
const ASK_AGAIN_MS = 1000;

export const emptyMessages = () =>
  ({
    aliMessages: [],
    aliConversation: 'coming',
    isAliHistoryWhole: false,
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
  state: Loaded & Pick<InquiryMessageMembers, 'aliConversation' | 'isAliHistoryWhole'>,
): boolean =>
  hasOlderStored(state) || (['here', 'coming'].includes(state.aliConversation) && !state.isAliHistoryWhole);

/** All that the backend is to have. */
const contentOf = (detail?: SessionDetail) =>
  detail && [detail.messages, detail.customerCardInfo, detail.customerActivity];

type Owner = Pick<SessionMeta, 'cid' | 'ownerAliId'>;

/** The page may name its seller a moment after it shows his conversations. */
const buyerOf = ({cid, ownerAliId}: Owner) => ({
  ali_inquirer_id: cid,
  owner_ali_id: ownerAliId || (getOneTalkLoginState().id ?? ''),
});

export type MessageLoads = ReturnType<typeof createMessageLoads>;

/** The app shows what the page shows. Before the page has come, and above what it draws, stands what the backend holds. */
export function createMessageLoads({get, set}: StoreAccess, progress: InquiryProgress) {
  /** Whether an answer about this inquirer may still be shown when it comes. */
  function whileShowing({ali_inquirer_id}: SelectedInquirer) {
    const isSameOpening = unchangedSince(progress, 'opening');
    return () => isSameOpening() && get().selectedAliInquirer?.ali_inquirer_id === ali_inquirer_id;
  }

  const shownRows = () => get().aliMessages.filter(({_tempId}) => !_tempId);
  const firstShown = () => shownRows().map(messageKeyOf)[0];

  /** What stands here is seen, also before the page has come. */
  const noteSeen = ({ali_inquirer_id}: SelectedInquirer) =>
    noteShown(ali_inquirer_id, shownRows().map(messageKeyOf));

  /** Looks for the replies to a buyer among what the page shows of his conversation now. Gives those that are left. */
  function findReplies(talk: Talk & Owner): Reply[] {
    const buyer = buyerOf(talk);
    const replies = repliesTo(buyer);
    const left = matchReplies(replies, talk);
    const senders = replies.flatMap(({sender}) => sender ?? []);
    // The tab that is sending to him looks, too, and this one would write over what that has just noted.
    const isElsewhere = senders.length > 0 && !senders.includes(progress.sender ?? '');
    if (left === replies || isElsewhere) return left;
    keepReplies(buyer, left);
    const formerIds = new Set<string>();
    for (const {at, own} of replies) {
      const reply = left.find(other => other.at === at);
      if (!reply) progress.pictures.delete(at);
      // The page has taken it back, or its row tells another id.
      else if (own && reply.own?.id !== own.id) formerIds.add(own.id);
    }
    set({aliMessages: withReplies(shownRows().filter(row => !formerIds.has(messageKeyOf(row))))});
    return left;
  }

  /** A buyer's row shows the last message of his conversation. */
  function findInRow(row: SessionMeta) {
    if (writerOf(row) !== 'SELLER') return;
    const {lastMsgId: messageId, lastMessageContent: content} = row;
    findReplies({
      ...row,
      messages: [{messageId, content, role: 'SELLER', contentType: 'text'}],
      isComing: true,
    });
  }

  /** The replies to the selected buyer that the page has yet to show stand behind the messages. */
  function withReplies(rows: InquiryMessage[]): InquiryMessage[] {
    const {selectedAliInquirer: inquirer, aliConversation} = get();
    if (!inquirer) return rows;
    const shown = new Set(rows.map(messageKeyOf));
    // An old one that the page does not show stands further back.
    const isShown = (reply: Reply) =>
      reply.own && (shown.has(reply.own.id) || (aliConversation === 'here' && !isNew(reply)));
    const replies = repliesTo(inquirer).filter(reply => !isShown(reply));
    const toCopy = (reply: Reply) =>
      copyOf(reply, Number(inquirer.backend_inquirer_id), statusOf(reply), progress.pictures.get(reply.at));
    return [...rows, ...replies.map(toCopy)];
  }

  /** With the last ones that show here: for a while a page that was loaded anew may lack its newest messages. */
  const withKnownIds = (ids: string[], cid: string): string[] =>
    get().selectedAliInquirer?.ali_inquirer_id === cid
      ? [...new Set([...ids, ...shownRows().slice(-LAST_SHOWN).map(messageKeyOf)])]
      : ids;

  /** Gives the stored messages of one page, the oldest first; nothing when the request failed. */
  async function readStored(backendId: string | number | null | undefined, page: number) {
    if (!backendId) return undefined;
    try {
      const answer = await getInquirerMessages(Number(backendId), {page, pageSize: PAGE_SIZE});
      return {rows: (answer.data ?? []).reverse(), total: answer.total ?? 0, page: answer.page ?? page};
    } catch (failure) {
      console.error('[NavigationContext] loadBackendMessages error:', failure);
      return undefined;
    }
  }

  /** Gives the id of the newest stored message. */
  async function showStored(inquirer: SelectedInquirer): Promise<string | undefined> {
    const isShowing = whileShowing(inquirer);
    const answer = await readStored(inquirer.backend_inquirer_id, 1);
    if (!answer || !isShowing()) return undefined;
    set({
      aliMessages: withReplies(joinMessages(answer.rows, shownRows())),
      aliMessageTotal: answer.total,
      ...(answer.rows.length > 0 && {aliMessageLoading: false}),
    });
    noteSeen(inquirer);
    return answer.rows.at(-1)?.ali_message_id;
  }

  /** Stores what the page shows. False when that was refused: the messages show all the same. */
  async function storeDetail(detail: SessionDetail): Promise<boolean> {
    try {
      const isStored = await handleSessionUpdated(detail);
      if (isStored && detail.customerCardInfo) set({aliCardsStored: get().aliCardsStored + 1});
      return isStored;
    } catch (failure) {
      console.error('[NavigationContext] Failed to store session detail:', failureText(failure));
      return false;
    }
  }

  /** What was sent a moment ago may have another id until the server has taken it, and the backend would keep both. */
  function withoutNew(detail: SessionDetail): SessionDetail {
    const news = findReplies(detail).filter(isNew);
    const ids = new Set(news.map(({own}) => own?.id));
    return {...detail, messages: detail.messages.filter(({messageId}) => !ids.has(messageId))};
  }

  /** What was written between the stored messages and those that the page shows would be missing for good. */
  async function withoutGap(detail: SessionDetail, isWanted: () => boolean): Promise<SessionDetail> {
    const {cid, messages, hasReachedTop} = detail;
    const knownId = await progress.storedUpTo.get(cid);
    const isJoined = !knownId || hasReachedTop || messages.some(({messageId}) => messageId === knownId);
    if (isJoined || messages.length === 0) return {...detail, hasReachedTop: undefined};
    const whole = await getOneTalkAPI()
      ?.scrollLoadHistoryToTop({ali_inquirer_id: cid, knownId}, isWanted)
      .catch(() => null);
    if (!whole) return {...detail, hasReachedTop: false};
    return withoutNew(whole);
  }

  /**
   * Hands what the page shows on to the backend: of several states that wait for their turn, the last. Ends with that
   * turn, and gives whether the backend has it.
   */
  async function handOn(
    shown: SessionDetail,
    isWanted = () => get().selectedAliInquirer?.ali_inquirer_id === shown.cid,
  ): Promise<boolean> {
    const {cid} = shown;
    const {handedOn, stored, storedUpTo, uploads} = progress;
    const detail = withoutNew(shown);
    if (detail.messages.length < shown.messages.length) {
      void pause(OWN_ID_AFTER_MS).then(() => {
        if (handedOn.get(cid) !== detail) return;
        // The page may have left the conversation since. An old look tells nothing of later replies, and what has another
        // id by now comes with the next one.
        const ids = repliesTo(buyerOf(shown)).map(({own}) => own?.id);
        const isSettled = (message: SessionMessage) =>
          detail.messages.includes(message) || ids.includes(message.messageId);
        void handOn({...shown, messages: shown.messages.filter(isSettled), isComing: true});
      });
    }
    const isSameSeller = unchangedSince(progress, 'seller');
    const isLatest = () => isSameSeller() && isSameValue(contentOf(handedOn.get(cid)), contentOf(detail));
    const isKnown = isLatest();
    handedOn.set(cid, detail);
    await uploads(async () => {
      if (isKnown || !isLatest()) return;
      const hasNews = !isSameValue(stored.get(cid)?.messages, detail.messages);
      const whole = hasNews ? await withoutGap(detail, isWanted) : {...detail, messages: []};
      if (!isSameSeller()) return;
      if (await storeDetail(whole)) {
        stored.set(cid, detail);
        if (whole.messages.length > 0) storedUpTo.set(cid, whole.messages.at(-1)?.messageId);
        // What is stored from before the gap can show now.
        const inquirer = get().selectedAliInquirer;
        const hadGap = hasNews && whole.messages !== detail.messages;
        if (hadGap && inquirer?.ali_inquirer_id === cid) await showStored(inquirer);
        // Forgotten as handed on, so that it goes along with the next change or the next opening.
      } else if (isLatest()) handedOn.delete(cid);
    });
    return isSameSeller() && handedOn.has(cid);
  }

  /** Takes over what the page shows of the conversation that it has open. */
  function take(detail: SessionDetail): void {
    progress.followed = detail.cid;
    if (get().selectedAliInquirer?.ali_inquirer_id !== detail.cid) return;
    findReplies(detail);
    set({
      aliMessages: withReplies(joinMessages(shownRows(), detail.messages.map(shownFormOf))),
      aliMessageLoading: false,
      aliConversation: detail.isComing ? 'coming' : 'here',
      isAliHistoryWhole: detail.hasReachedTop === true,
    });
    // Before the opening has asked what is stored, nobody knows of a gap. It reads the page afterwards.
    if (progress.storedUpTo.has(detail.cid)) void handOn(detail);
  }

  /** Has the page open the conversation, whenever it can, as long as it is shown here. */
  async function readPage(inquirer: SelectedInquirer): Promise<void> {
    const isShowing = whileShowing(inquirer);
    while (isShowing()) {
      try {
        const detail = await getOneTalkAPI()?.loadSessionDetail(inquirer, isShowing);
        if (!isShowing()) return;
        if (detail) {
          take(detail);
          const goOn = progress.brokenOff.get(detail.cid);
          progress.brokenOff.delete(detail.cid);
          return goOn?.();
        }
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

  /** The page was asked for the conversation, and has yet to show it. */
  const isAwaited = () =>
    get().aliConversation === 'coming' && progress.followed !== get().selectedAliInquirer?.ali_inquirer_id;

  async function showOlderStored(inquirer: SelectedInquirer, page: number): Promise<void> {
    const isShowing = whileShowing(inquirer);
    const answer = await readStored(inquirer.backend_inquirer_id, page);
    if (!answer || !isShowing()) return;
    const {rows, total} = answer;
    const held = shownRows();
    const shown = new Set(held.map(messageKeyOf));
    const older = rows.filter(row => !shown.has(messageKeyOf(row)));
    set({
      aliMessageTotal: total,
      ...(rows.length > 0 && {aliMessagePage: answer.page}),
      aliMessages: withReplies([...older, ...held]),
    });
    // Messages that came since the opening push the held ones back, and this page would be asked for ever.
    const wasKnown = older.length === 0 && rows.length > 0;
    if (wasKnown && page * PAGE_SIZE < total) await showOlderStored(inquirer, page + 1);
  }

  /** Has the page go back until it shows something older, or keeps silent. After a reload it begins anew. */
  async function showOlderOfPage(inquirer: SelectedInquirer): Promise<void> {
    const isShowing = whileShowing(inquirer);
    const first = firstShown();
    for (let isOver = false; !isOver;) {
      const detail = await getOneTalkAPI()?.scrollLoadHistory(inquirer, isShowing);
      if (!detail || !isShowing()) return;
      take(detail);
      isOver = detail.hasReachedTop === true || firstShown() !== first;
    }
  }

  const members: InquiryMessageMembers = {
    ...emptyMessages(),

    async loadMoreAliMessages() {
      const {selectedAliInquirer: inquirer, aliMessageLoadingMore} = get();
      if (!inquirer || aliMessageLoadingMore) return;
      const isShowing = whileShowing(inquirer);
      set({aliMessageLoadingMore: true});
      try {
        if (hasOlderStored(get()))
          await showOlderStored(inquirer, Math.floor(shownRows().length / PAGE_SIZE) + 1);
        else {
          const first = firstShown();
          if (hasOlderMessages(get())) await showOlderOfPage(inquirer);
          // An import has added to what is stored.
          if (firstShown() === first) await showStored(inquirer);
        }
      } catch (failure) {
        console.error('[NavigationContext] loadMoreAliMessages error:', failure);
      }
      if (isShowing()) set({aliMessageLoadingMore: false});
    },

    async refreshAliInquirerMessages({ali_inquirer_id}) {
      const {selectedAliInquirer: inquirer, aliInquirers} = get();
      if (!inquirer || inquirer.ali_inquirer_id !== ali_inquirer_id) return;
      noteSeen(inquirer);
      if (isAwaited()) return;
      const isUnread = (findListed(aliInquirers, ali_inquirer_id)?.unread_count ?? 0) > 0;
      // Opening it marks it as read. In the background nobody has seen it.
      if (AppState.currentState === 'background') return;
      if (isUnread || progress.followed !== ali_inquirer_id) await readPage(inquirer);
    },
  };

  return {
    members,
    readStored,
    showStored,
    readPage,
    storeDetail,
    handOn,
    take,
    findReplies,
    findInRow,
    withKnownIds,
    /** Draws the replies as they are now. */
    showReplies: () => set({aliMessages: withReplies(shownRows())}),
    /** The page was loaded anew and has nothing open, but what is read here is what it will be asked for next. */
    reopen() {
      const {selectedAliInquirer: inquirer, aliConversation} = get();
      const isSettled = !isAwaited() && aliConversation !== 'signedOut';
      progress.followed = undefined;
      if (inquirer && isSettled && isInView(inquirer.ali_inquirer_id)) void readPage(inquirer);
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
