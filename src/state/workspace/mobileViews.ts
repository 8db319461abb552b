import type {MobileNavState} from './types';

const hidden = {
  showBottomNav: false,
  showConversationDetail: false,
  showFileDetail: false,
  showAliTmDetail: false,
};

export const INITIAL_VIEW: MobileNavState = {...hidden, showBottomNav: true, currentView: 'detail'};
export const LIST_VIEW: MobileNavState = {...hidden, showBottomNav: true, currentView: 'list'};
export const CHAT_DETAIL_VIEW: MobileNavState = {
  ...hidden,
  showConversationDetail: true,
  currentView: 'detail',
};
export const FILE_DETAIL_VIEW: MobileNavState = {...hidden, showFileDetail: true, currentView: 'detail'};
export const INQUIRY_DETAIL_VIEW: MobileNavState = {...hidden, showAliTmDetail: true, currentView: 'detail'};
export const CHAT_INQUIRER_VIEW: MobileNavState = {...hidden, currentView: 'aliMenu'};
export const CUSTOMER_INFO_VIEW: MobileNavState = {...hidden, currentView: 'menu'};
/** Back at an inquiry from a screen that lay over it. */
export const CONVERSATION_VIEW: MobileNavState = {...hidden, currentView: 'detail'};
