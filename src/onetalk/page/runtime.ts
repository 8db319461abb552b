import type {CallMessage, PageMethod, PageMethods, PageResult} from '../protocol';
import {loadSessionDetail, readOpenSession} from './conversation';
import {getCustomerDetailInfo} from './customer';
import {registerOnHostMessage} from './desktopEntry';
import {tellOfDocument} from './ground/channel';
import {handleCall, type GoOn} from './ground/dispatcher';
import {globals} from './ground/globals';
import {guarded} from './ground/guarded';
import {logOf} from './ground/log';
import {findSession} from './list/findSession';
import {untilListGrows} from './list/listEnd';
import {
  loadSessionList,
  scrollLoadSessionList,
  scrollLoadSessionListPrev,
  scrollLoadSessionListTop,
} from './list/sessionList';
import {scrollLoadHistory, scrollLoadHistoryToTop} from './messages/history';
import {sendMessage, uploadImageFromComputer} from './messages/sending';
import {extractTransferHistory, hasTransferHistoryNotice} from './messages/transferHistory';
import {watchPage} from './watchPage';

type Promised = {
  [Name in PageMethod]: (
    ...params: [...Parameters<PageMethods[Name]>, goOn?: GoOn]
  ) => PageResult<Name> | Promise<PageResult<Name>>;
};

const methods: Promised & {findSession: typeof findSession} = {
  loadSessionList,
  scrollLoadSessionList,
  scrollLoadSessionListTop,
  scrollLoadSessionListPrev,
  untilListGrows,
  findSession,
  loadSessionDetail,
  scrollLoadHistory,
  scrollLoadHistoryToTop,
  readOpenSession,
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
  globals.OneTalkReceive = message => {
    try {
      dispatch(typeof message === 'string' ? JSON.parse(message) : message);
      return true;
    } catch {
      return false;
    }
  };
  registerOnHostMessage(dispatch, () => {
    guarded('tellOfDocument', tellOfDocument);
    watchPage();
  });
  logOf('Bootstrap').log('OneTalk runtime ready');
}
