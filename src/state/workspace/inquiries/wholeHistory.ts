import {getInquirer} from '@/api/inquirers';
import {showToast} from '@/core/toast';
import {getOneTalkAPI} from '@/onetalk/registry';
import {isInView} from '@/onetalk/sync/unseen';
import type {StoreAccess} from '../storeAccess';
import {inquirerTitle} from './inquirerTitle';
import type {MessageLoads} from './messageLoads';
import {unchangedSince, type InquiryProgress} from './progress';
import type {SelectedInquirer} from './types';

type Buyer = Pick<SelectedInquirer, 'id' | 'ali_inquirer_id' | 'backend_inquirer_id' | 'inquirer_name'>;

/** Has the whole of a conversation stored, for the assistant to read. Gives whether it is, and never fails. */
export type PullHistory = (buyer: Buyer) => Promise<boolean>;

export function createPullHistory(
  {get}: StoreAccess,
  progress: InquiryProgress,
  {storeDetail}: MessageLoads,
): PullHistory {
  /** By backend id. A second wish waits for the pull of the first. */
  const pulls = new Map<string, Promise<boolean>>();
  /** By backend id: those that were read as far back as the page gives them. It need not say that this is all. */
  const readBack = new Set<string>();

  async function read(buyer: Buyer, isSameSeller: () => boolean): Promise<boolean> {
    const {ali_inquirer_id: cid, backend_inquirer_id: id} = buyer;
    const stored = await getInquirer(Number(id));
    if (stored?.fully_sync || readBack.has(id)) return stored?.fully_sync === true;
    // The page shows one conversation at a time, and the user may be reading another one.
    const isElsewhere = () => {
      const shown = get().selectedAliInquirer?.ali_inquirer_id;
      return shown !== undefined && shown !== cid && isInView(shown);
    };
    const isWanted = () => isSameSeller() && !isElsewhere();
    const page = getOneTalkAPI();
    if (!page || !isWanted()) return false;

    let hasBegun = false;
    const tellBeginning = () => {
      if (hasBegun || !isWanted()) return;
      hasBegun = true;
      showToast('会话尚未同步完成，Tessaly正在查看会话，请稍等', 'info');
    };
    const detail = await page.scrollLoadHistoryToTop(buyer, isWanted, tellBeginning);
    console.info('[NavigationContext] scrollLoadHistoryToTop result:', detail?.messages.length ?? null);
    if (!isSameSeller()) return false;
    if (!detail && isElsewhere())
      showToast(`已打开其他会话，回到与${inquirerTitle(buyer)}的会话后，Tessaly会继续查看`, 'info');
    if (!detail || !(await storeDetail(detail))) return false;
    readBack.add(id);
    showToast('Tessaly已经查看完成，请继续提问', 'info');
    return detail.hasReachedTop === true;
  }

  async function pull(buyer: Buyer): Promise<boolean> {
    const isSameSeller = unchangedSince(progress, 'seller');
    const isWhole = await read(buyer, isSameSeller).catch((failure: unknown) => {
      console.error('[NavigationContext] loadFullSessionMessages error:', failure);
      return false;
    });
    const {ali_inquirer_id: cid, backend_inquirer_id: id} = buyer;
    pulls.delete(id);
    if (!isWhole && !readBack.has(id) && isSameSeller())
      progress.brokenOff.set(cid, () => void pullHistory(buyer));
    return isWhole;
  }

  const pullHistory: PullHistory = buyer => {
    const id = buyer.backend_inquirer_id;
    const isWhole = pulls.get(id) ?? pull(buyer);
    pulls.set(id, isWhole);
    return isWhole;
  };
  return pullHistory;
}
