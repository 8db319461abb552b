import {createInquirer, resolveInquirerIdByAli} from '@/api/inquirers';
import {showToast} from '@/core/toast';
import {INQUIRY_DETAIL_VIEW} from '../mobileViews';
import {getOneTalkLoginState} from '@/onetalk/loginState';
import {isOneTalkAPIRegistered} from '@/onetalk/registry';
import type {StoreAccess} from '../storeAccess';
import {findListed} from './findListed';
import {emptyMessages, type MessageLoads} from './messageLoads';
import {unchangedSince, type InquiryProgress} from './progress';
import type {InquirerListItem, OpenInquirerMembers, SelectedInquirer} from './types';

const BROKEN_INQUIRER = '询盘人信息异常，请刷新页面';

type OpenableRow = Omit<SelectedInquirer, 'backend_inquirer_id'>;

const canBeOpened = <Row extends InquirerListItem>(row?: Row | null): row is Row & OpenableRow =>
  Boolean(row?.ali_inquirer_id && row.owner_ali_id);

export function createOpeningMembers(
  {get, set}: StoreAccess,
  progress: InquiryProgress,
  loads: MessageLoads,
): OpenInquirerMembers {
  /** Empty when the backend does not take the buyer: the page has his messages all the same. */
  async function findBackendId(row: OpenableRow): Promise<string> {
    const {ali_inquirer_id, owner_ali_id, unread_count, last_message_content} = row;
    const ids = {ali_inquirer_id, owner_ali_id};
    try {
      let id = await resolveInquirerIdByAli(ids);
      // A new row shows before the backend has heard of it.
      if (id === null && progress.listUpload) {
        await progress.listUpload;
        id = await resolveInquirerIdByAli(ids);
      }
      id ??= (await createInquirer({...ids, unread_count, last_message_content}))?.id ?? null;
      return id === null ? '' : String(id);
    } catch (failure) {
      console.error('[NavigationContext] onAliInquirerSelect error:', failure);
      return '';
    }
  }

  async function open(row: OpenableRow) {
    const isCurrent = unchangedSince(progress, 'opening');
    progress.lookUp = findBackendId(row);
    const inquirer = {...row, backend_inquirer_id: await progress.lookUp};
    if (!isCurrent()) return;

    set({selectedAliInquirer: inquirer});
    const newestStored = loads.showStored(inquirer);
    progress.storedUpTo.set(inquirer.ali_inquirer_id, newestStored);
    await Promise.all([newestStored, loads.readPage(inquirer)]);
    if (isCurrent()) set({aliMessageLoading: false});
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
      progress.opening += 1;
      set({
        ...emptyMessages(),
        aliMessageLoading: true,
        selectedAliInquirer: {...row, backend_inquirer_id: ''},
        selectedAliItem: row.id,
      });
      loads.showReplies();
      void open(row);
      return true;
    },

    closeAliInquirer() {
      progress.opening += 1;
      set({...emptyMessages(), selectedAliInquirer: null, selectedAliItem: undefined});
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
        const isAsked = isOneTalkAPIRegistered() && !getOneTalkLoginState().isSignedOut;
        const isKnown = !isAsked || get().aliInquirersEnd === 'reached';
        showToast(isKnown ? '询盘人不存在或未登录阿里TM' : '国际站暂时没有给出该询盘人，请稍后再试', 'error');
        return false;
      }
      const isOpening = get().handleMobileAliInquirerSelect(row);
      if (isOpening) set({selectedChatItem: null});
      return isOpening;
    },

    async identifyAliInquirer() {
      await progress.lookUp;
      const inquirer = get().selectedAliInquirer;
      if (!canBeOpened(inquirer) || inquirer.backend_inquirer_id) return;
      const isCurrent = unchangedSince(progress, 'opening');
      const backend_inquirer_id = await findBackendId(inquirer);
      if (!backend_inquirer_id || !isCurrent()) return;
      const identified = {...inquirer, backend_inquirer_id};
      set({selectedAliInquirer: identified});
      void loads.showStored(identified);
    },
  };
}
