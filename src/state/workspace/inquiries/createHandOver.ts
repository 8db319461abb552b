import {isSameId} from '@/core/ids';
import {pause} from '@/core/pause';
import {failureText} from '@/core/request/failureText';
import type {PageApi} from '@/onetalk/pageApi';
import type {SessionDetail} from '@/onetalk/protocol';
import {getOneTalkAPI} from '@/onetalk/registry';
import {isInView} from '@/onetalk/sync/unseen';
import type {beginHandOver, BuyerGaps} from '@/state/chat/handOver';
import type {StoreAccess} from '../storeAccess';
import type {Conversation} from '../types';
import type {MessageLoads} from './messageLoads';
import type {InquiryProgress} from './progress';
import type {PullHistory} from './wholeHistory';

/** A question waits no longer. What comes later is there for the next one. */
const LONGEST_WAIT_MS = 5000;
const LOOK_EVERY_MS = 200;
/** A buyer's card comes a moment behind his messages, and some have none. */
const CARD_WITHIN_MS = 1500;

const hasEmptyCard = ({customerCardInfo: card}: SessionDetail) =>
  card !== undefined && !Object.values(card).some(fact => fact?.length);

/** A history that is being read to its end. A longer one is there for the next question. */
const HISTORY_WITHIN_MS = 2000;

/** Sees to it that the backend has the conversation that a chat is about: what is new, changed cards included, and all before. */
export function createHandOver(
  {get}: StoreAccess,
  progress: InquiryProgress,
  loads: MessageLoads,
  pullHistory: PullHistory,
): typeof beginHandOver {
  async function read(page: PageApi, cid: string, isWanted: () => boolean) {
    const conversation = {ali_inquirer_id: cid};
    let detail = await page.readOpenSession(conversation);
    if (!detail) {
      detail = await page.loadSessionDetail(conversation, isWanted);
      if (detail) progress.followed = cid;
    }
    // Without it nobody knows yet for which company he asks.
    let cardWaitMs = progress.stored.has(cid) ? 0 : CARD_WITHIN_MS;
    while (detail && isWanted() && (detail.isComing || (cardWaitMs > 0 && hasEmptyCard(detail)))) {
      if (!detail.isComing) cardWaitMs -= LOOK_EVERY_MS;
      await pause(LOOK_EVERY_MS);
      detail = (await page.readOpenSession(conversation)) ?? detail;
    }
    return detail;
  }

  /** The page shows one conversation at a time, and has to go on with the one that the user reads. */
  function leadBack(): void {
    const {selectedAliInquirer: shown, refreshAliInquirerMessages} = get();
    if (shown && isInView(shown.ali_inquirer_id)) void refreshAliInquirerMessages(shown);
  }

  async function handOver(chat: Conversation, cid: string, isWanted: () => boolean): Promise<boolean> {
    const page = getOneTalkAPI();
    if (!page) return false;
    try {
      // What was written between the two would be missing for good.
      if (!progress.storedUpTo.has(cid)) {
        const stored = loads.readStored(chat.inquirer_id, 1);
        progress.storedUpTo.set(
          cid,
          stored.then(answer => answer?.rows.at(-1)?.ali_message_id),
        );
      }
      const detail = await read(page, cid, isWanted);
      return detail ? (await loads.handOn(detail, isWanted)) && !detail.isComing : false;
    } catch (failure) {
      console.error('[NavigationContext] handOver error:', failureText(failure));
      return false;
    } finally {
      leadBack();
    }
  }

  return chatId => {
    const {selectedConversation, conversations} = get();
    const chat = [selectedConversation, ...conversations].find(row => isSameId(row?.id, chatId));
    const cid = chat?.ali_inquirer_id;
    if (!cid) return undefined;
    let isWanted = true;
    const timeIsUp = pause(LONGEST_WAIT_MS).then(() => (isWanted = false));
    const buyer = {
      id: cid,
      ali_inquirer_id: cid,
      backend_inquirer_id: String(chat.inquirer_id),
      inquirer_name: chat.inquirer_name ?? '',
    };
    const lacks: BuyerGaps = {lacks_buyer_news: true, lacks_buyer_history: true};
    const news = handOver(chat, cid, () => isWanted).then(isDone => (lacks.lacks_buyer_news = !isDone));
    const history = pullHistory(buyer).then(isWhole => (lacks.lacks_buyer_history = !isWhole));
    const isOver = Promise.all([news, Promise.race([history, pause(HISTORY_WITHIN_MS)])]);
    return {aliInquirerId: cid, lacks: Promise.race([isOver, timeIsUp]).then(() => ({...lacks}))};
  };
}
