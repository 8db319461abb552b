import {dataUrlOf} from '@/device/media/dataUrl';
import {callOneTalk, type CallTerms} from './calls/callOneTalk';
import {redirect, type CallOptions} from './calls/deliver';
import type {PendingCalls} from './calls/pendingCalls';
import {readSessionDetail, readSessions} from './pageRecords';
import type {ConversationRef, PageMethod, SendReceipt, SessionDetail, UnreadCheck} from './protocol';

/** Names the conversation that a call is meant for; without it the call meets whichever is open. */
type MeantFor = Partial<ConversationRef>;

/** A reply can also name the seller who wrote it, and then leaves from no other's inbox. */
type Addressee = MeantFor & {owner_ali_id?: string};

const termsOf = (to: Addressee): CallTerms => ({cid: to.ali_inquirer_id, ownerAliId: to.owner_ali_id});

export type PageApi = ReturnType<typeof createOneTalkAPI>;

/** The page of one host, as functions. */
export function createOneTalkAPI(getOptions: () => CallOptions, calls: PendingCalls) {
  const call = (method: PageMethod | 'checkLogin', params?: unknown, terms?: CallTerms) =>
    callOneTalk(method, params, getOptions, calls, terms);

  const listOf = async (method: PageMethod, params?: unknown) => readSessions(await call(method, params));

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
    checkUnreadMessages: () => call('checkUnreadMessages') as Promise<UnreadCheck>,
    checkLogin: () => call('checkLogin'),

    loadSessionDetail: reading('loadSessionDetail'),
    scrollLoadHistory: reading('scrollLoadHistory'),
    scrollLoadHistoryToTop: reading('scrollLoadHistoryToTop'),

    getCustomerDetailInfo: (conversation?: MeantFor) =>
      detailOf('getCustomerDetailInfo', undefined, {cid: conversation?.ali_inquirer_id}),
    hasTransferHistoryNotice: async (conversation?: MeantFor) =>
      (await call('hasTransferHistoryNotice', undefined, {cid: conversation?.ali_inquirer_id})) === true,
    extractTransferHistory: (conversation?: MeantFor) =>
      detailOf('extractTransferHistory', undefined, {cid: conversation?.ali_inquirer_id}),

    sendMessage(reply: string | ({message: string} & Addressee)) {
      const {message, ...to} = typeof reply === 'string' ? {message: reply} : reply;
      return call('sendMessage', {message}, termsOf(to)) as Promise<SendReceipt | undefined>;
    },
    async uploadImageFromComputer({imageFile, ...to}: {imageFile: string | Blob} & Addressee) {
      const address = typeof imageFile === 'string' ? imageFile : await dataUrlOf(imageFile);
      return call('uploadImageFromComputer', {imageFile: address}, termsOf(to)) as Promise<SendReceipt>;
    },

    redirectToUrl: (url: string) => redirect(url, getOptions()),
  };
}
