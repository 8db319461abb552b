import {resolveInquirerIdByAli} from '@/api/inquirers';
import {showToast} from '@/core/toast';
import {INQUIRY_DETAIL_VIEW} from '../mobileViews';
import type {StoreAccess} from '../storeAccess';
import {findListed} from './inquirerList';
import {emptyMessages, type MessageLoads} from './messageLoads';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquirerListItem, OpenInquirerMembers, SelectedInquirer} from './types';

const BROKEN_INQUIRER = '询盘人信息异常，请刷新页面';

type OpenableRow = Omit<SelectedInquirer, 'backend_inquirer_id'>;

const canBeOpened = (row?: InquirerListItem): row is OpenableRow =>
  Boolean(row?.ali_inquirer_id && row.owner_ali_id);

export function createOpeningMembers(
  {get, set}: StoreAccess,
  progress: InquiryProgress,
  loads: MessageLoads,
): OpenInquirerMembers {
  async function findBackendId({ali_inquirer_id, owner_ali_id}: OpenableRow) {
    const {listUpload} = progress;
    const ask = () => resolveInquirerIdByAli({ali_inquirer_id, owner_ali_id});
    // A new row shows before the backend has heard of it.
    return (await ask()) ?? (listUpload ? listUpload.then(ask) : null);
  }

  async function open(row: OpenableRow, former: SelectedInquirer | null) {
    const isCurrent = unchangedSince(progress, 'opening');
    try {
      const backendId = await findBackendId(row);
      if (!isCurrent()) return;
      if (backendId === null) {
        showToast(BROKEN_INQUIRER, 'error');
        return;
      }

      const key = String(backendId);
      const isStored =
        progress.currentInquirerKey === key && progress.storedUpTo === row.sessionMeta.lastMsgId;
      const unsent = [...progress.unsentReplies.values()].filter(copy => copy.inquirer_id === backendId);
      set({
        selectedAliInquirer: {...row, backend_inquirer_id: key},
        selectedAliItem: row.id,
        aliMessages: unsent,
      });
      if (!isStored) {
        progress.currentInquirerKey = key;
        progress.storedUpTo = undefined;
        const storedUpTo = await loads
          .syncAliStationMessages(row.ali_inquirer_id, 'full')
          .catch(async failure => {
            // A page that does not answer must not pass for a buyer who has never written.
            if (isCurrent()) await loads.loadNewestPage(key, unsent);
            throw failure;
          });
        if (!isCurrent()) return;
        // A reply written meanwhile is not among what was stored.
        if (get().aliMessages.length === 0) progress.storedUpTo = storedUpTo;
      }

      await loads.loadNewestPage(key, unsent);
      if (!isCurrent()) return;
      if (former && former.backend_inquirer_id !== key) progress.currentInquirerKey = '';
      // The page has marked the conversation as read.
      if (!isStored) await get().refreshAliInquirerList();
    } catch (failure) {
      console.error('[NavigationContext] onAliInquirerSelect error:', failure);
    } finally {
      if (isCurrent()) set({aliMessageLoading: false});
    }
  }

  return {
    selectedAliInquirer: null,
    selectedAliItem: undefined,
    setSelectedAliItem: selectedAliItem => set({selectedAliItem}),

    onAliInquirerSelect(row) {
      if (!canBeOpened(row)) {
        showToast(BROKEN_INQUIRER, 'error');
        return false;
      }
      const former = get().selectedAliInquirer;
      progress.opening += 1;
      set({...emptyMessages(), aliMessageLoading: true, selectedAliInquirer: null});
      void open(row, former);
      return true;
    },

    handleMobileAliInquirerSelect(row) {
      const isOpening = get().onAliInquirerSelect(row);
      // The conversation view would show the former buyer, as if that were the row that was tapped.
      if (isOpening) set({mobileNavState: INQUIRY_DETAIL_VIEW});
      return isOpening;
    },

    handleBackToAli(aliInquirerId) {
      const row = findListed(get().aliInquirers, aliInquirerId);
      if (!row) {
        showToast('询盘人不存在或未登录阿里TM', 'error');
        return false;
      }
      const isOpening = get().handleMobileAliInquirerSelect(row);
      if (isOpening) set({selectedChatItem: null});
      return isOpening;
    },
  };
}
