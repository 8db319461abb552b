import {dataUrlOf} from '@/device/media/dataUrl';
import {callOneTalk, type CallTerms} from './calls/callOneTalk';
import {redirect, type CallOptions} from './calls/deliver';
import type {PendingCalls} from './calls/pendingCalls';
import {startCall} from './calls/startCall';
import {readSessionDetail, readSessions} from './pageRecords';
import type {ConversationRef, PageMethod, SessionDetail} from './protocol';
import {takeRows} from './sync/unreadNews';

/** Names the conversation that a call is meant for; without it the call meets whichever is open. */
type MeantFor = Partial<ConversationRef>;

/** A reply can also name the seller who wrote it, and then leaves from no other's inbox. */
type Addressee = MeantFor & {owner_ali_id?: string} & Pick<CallTerms, 'watch'>;

const termsOf = ({ali_inquirer_id: cid, owner_ali_id: ownerAliId, watch}: Addressee): CallTerms => ({
  cid,
  ownerAliId,
  watch,
});

export type PageApi = ReturnType<typeof createOneTalkAPI>;

/** The page of one host, as functions. */
export function createOneTalkAPI(getOptions: () => CallOptions, calls: PendingCalls) {
  const call = (method: PageMethod | 'checkLogin', params?: unknown, terms?: CallTerms) =>
    callOneTalk(method, params, getOptions, calls, terms);

  const listOf = async (method: PageMethod, params?: unknown) =>
    takeRows(readSessions(await call(method, params)));

  /** What the page gives for another conversation than the one asked for counts as nothing. */
  async function detailOf(
    method: PageMethod,
    params: unknown,
    terms: CallTerms,
  ): Promise<SessionDetail | null> {
    const detail = readSessionDetail(await call(method, params, terms));
    return detail && (terms.cid === undefined || detail.cid === terms.cid) ? detail : null;
  }
  const reading = (method: PageMethod) => (conversation: ConversationRef, isWanted?: () => boolean) =>
    detailOf(method, conversation, {cid: conversation.ali_inquirer_id, isWanted});

  return {
    loadSessionList: () => listOf('loadSessionList'),
    scrollLoadSessionList: (anchor?: ConversationRef) => listOf('scrollLoadSessionList', anchor),
    scrollLoadSessionListTop: () => listOf('scrollLoadSessionListTop'),
    scrollLoadSessionListPrev: () => listOf('scrollLoadSessionListPrev'),
    /** Whether anything comes behind the last row. It may take the page long, and keeps no other call waiting. */
    untilListGrows: async () => (await call('untilListGrows')) === true,
    checkLogin: () => call('checkLogin'),

    loadSessionDetail: reading('loadSessionDetail'),
    scrollLoadHistory: reading('scrollLoadHistory'),
    /** The whole history, or what follows a message that is known already. */
    scrollLoadHistoryToTop: (
      {ali_inquirer_id, knownId}: ConversationRef & {knownId?: string},
      isWanted?: () => boolean,
      onOpen?: () => void,
    ) =>
      detailOf(
        'scrollLoadHistoryToTop',
        {ali_inquirer_id, knownId},
        {cid: ali_inquirer_id, isWanted, onOpen},
      ),

    /** What the page shows of a conversation now, which is nothing while it has another one open. */
    async readOpenSession({ali_inquirer_id}: ConversationRef): Promise<SessionDetail | null> {
      if (calls.list !== 'there') return null;
      const {answer} = await startCall({method: 'readOpenSession'}, {options: getOptions, calls});
      const detail = readSessionDetail(await answer);
      return detail?.cid === ali_inquirer_id ? detail : null;
    },
    getCustomerDetailInfo: (
      conversation?: MeantFor,
      wanted: {withActivity?: boolean; isWanted?: () => boolean} = {},
    ) =>
      detailOf(
        'getCustomerDetailInfo',
        {withActivity: wanted.withActivity},
        {cid: conversation?.ali_inquirer_id, isWanted: wanted.isWanted},
      ),
    hasTransferHistoryNotice: async (conversation?: MeantFor) =>
      (await call('hasTransferHistoryNotice', undefined, {cid: conversation?.ali_inquirer_id})) === true,
    extractTransferHistory: (conversation?: MeantFor) =>
      detailOf('extractTransferHistory', undefined, {cid: conversation?.ali_inquirer_id}),

    sendMessage(reply: string | ({message: string} & Addressee)) {
      const {message, ...to} = typeof reply === 'string' ? {message: reply} : reply;
      return call('sendMessage', {message}, termsOf(to));
    },
    async uploadImageFromComputer({imageFile, ...to}: {imageFile: string | Blob} & Addressee) {
      const address = typeof imageFile === 'string' ? imageFile : await dataUrlOf(imageFile);
      return call('uploadImageFromComputer', {imageFile: address}, termsOf(to));
    },

    redirectToUrl: (url: string) => redirect(url, getOptions()),
  };
}
