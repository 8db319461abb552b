import type {CallMessage, PageMethod, PageMethods, PageResult} from '../protocol';
import {loadSessionDetail} from './conversation';
import {getCustomerDetailInfo} from './customer';
import {registerOnHostMessage} from './desktopEntry';
import {handleCall} from './dispatcher';
import {findSession} from './findSession';
import {globals} from './globals';
import {scrollLoadHistory, scrollLoadHistoryToTop} from './history';
import {logOf} from './log';
import {sendMessage, uploadImageFromComputer} from './sending';
import {
  loadSessionList,
  scrollLoadSessionList,
  scrollLoadSessionListPrev,
  scrollLoadSessionListTop,
} from './sessionList';
import {extractTransferHistory, hasTransferHistoryNotice} from './transferHistory';
import {checkUnreadMessages, unreadCache} from './unreadCheck';

type Promised = {
  [Name in PageMethod]: (
    ...params: Parameters<PageMethods[Name]>
  ) => PageResult<Name> | Promise<PageResult<Name>>;
};

const methods: Promised & {findSession: typeof findSession} = {
  loadSessionList,
  scrollLoadSessionList,
  scrollLoadSessionListTop,
  scrollLoadSessionListPrev,
  findSession,
  checkUnreadMessages,
  loadSessionDetail,
  scrollLoadHistory,
  scrollLoadHistoryToTop,
  getCustomerDetailInfo,
  sendMessage,
  uploadImageFromComputer,
  hasTransferHistoryNotice,
  extractTransferHistory,
};

const dispatch = (call: CallMessage) => void handleCall(methods, call);

/** The second of the two scripts: it answers the host's calls. Each injection takes the place of the one before. */
export function start(): void {
  globals.OneTalk = methods;
  globals.__unreadMonitorCache = unreadCache;
  registerOnHostMessage(dispatch);
  globals.OneTalkReceive = message => {
    try {
      dispatch(typeof message === 'string' ? JSON.parse(message) : message);
      return true;
    } catch {
      return false;
    }
  };
  logOf('Bootstrap').log('OneTalk runtime ready');
}
