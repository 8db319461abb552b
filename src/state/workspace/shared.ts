import {isMobile} from '@/core/platform';
import {getCurrentDate} from '@/core/time';
import {CHAT_DETAIL_VIEW, FILE_DETAIL_VIEW, INITIAL_VIEW, LIST_VIEW} from './mobileViews';
import type {SharedMembers} from './NavigationContext';
import {copyWithPageClipboard, getCreditModalShouldOpenFromWindow} from './pageWindow';
import {setterOf, type StoreAccess} from './storeAccess';

/** What a user who has just signed in finds. */
export const emptyShared = () => ({
  mobileNavState: INITIAL_VIEW,
  adminDate: getCurrentDate(),
  specificUserId: '',
  selectedOrgMemberUserId: null,
  creditModalOpen: false,
});

export function createSharedMembers(access: StoreAccess): SharedMembers {
  const {get, set} = access;
  // Only wide windows offer a choice of the day. A phone's app would stay on that of its start.
  if (isMobile()) access.keepFresh('staffDay', () => set({adminDate: getCurrentDate()}));

  return {
    ...emptyShared(),
    isLoading: false,
    profileMenuItems: [],
    selectedProfileItem: undefined,
    onProfileItemSelect: selectedProfileItem => set({selectedProfileItem}),

    setMobileNavState: changes => set({mobileNavState: {...get().mobileNavState, ...changes}}),
    handleMobileConversationSelect(conversation) {
      get().setSelectedConversation(conversation);
      set({selectedChatItem: conversation.id, mobileNavState: CHAT_DETAIL_VIEW});
    },
    handleMobileFileSelect: selectedFile => set({selectedFile, mobileNavState: FILE_DETAIL_VIEW}),
    handleMobileBack: () => set({mobileNavState: LIST_VIEW}),

    setAdminDate: setterOf(access, 'adminDate'),
    setSpecificUserId: setterOf(access, 'specificUserId'),
    setSelectedOrgMemberUserId: setterOf(access, 'selectedOrgMemberUserId'),

    setCreditModalOpen: setterOf(access, 'creditModalOpen'),
    getCreditModalShouldOpenFromWindow,
    copyTextUsingWebAPI: copyWithPageClipboard,

    globalLoading: false,
    setGlobalLoading: setterOf(access, 'globalLoading'),
    setGlobalLoadingWithDelay(ms) {
      if (get().globalLoading) return;
      set({globalLoading: true});
      setTimeout(() => set({globalLoading: false}), ms);
    },
  };
}
