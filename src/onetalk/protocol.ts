/**
 * What the app and its scripts in the inbox page say to each other. Every message is one JSON text.
 * Types only, so the page scripts can use this file without carrying any of the app along.
 */
import type {InquiryContentType} from '@/api/inquirers';

/** One row of the page's conversation list. */
export interface SessionMeta {
  /** The conversation's id, the app's `ali_inquirer_id`. */
  cid: string | null;
  /** The buyer's account id. */
  id: string;
  name: string;
  lastMsgId: string;
  /** Milliseconds since the epoch. */
  modifyTime: string;
  /** The signed-in seller's account id. */
  ownerAliId: string;
  unreadCount: number;
  lastMessageContent: string;
  /** As the page shows it. */
  contactTime: string;
  /** The class list of the row's flag. */
  countryStyle: string;
  levelTagIcon: string;
  tagList: SessionTag[];
  messages: never[];
}

export interface SessionTag {
  text: string;
  backgroundColor: string;
}

/** One opened conversation. The look of its row comes only with `getCustomerDetailInfo`. */
export interface SessionDetail extends Partial<
  Pick<SessionMeta, 'contactTime' | 'countryStyle' | 'levelTagIcon' | 'tagList'>
> {
  id: string;
  cid: string;
  modifyTime: string;
  lastMsgId: string;
  name: string;
  ownerAliId: string;
  unreadCount: number;
  lastMessageContent: string;
  /** Oldest first. */
  messages: SessionMessage[];
  /** The last of all that stands there, also of what cannot be read or is still being uploaded. */
  shown?: ShownMessage[];
  /** The row tells of a newer message than the last of them. */
  isComing?: boolean;
  /** Whether the first message is among them: the page was asked for older ones, and has given none. */
  hasReachedTop?: boolean;
  /** Never for a group. */
  customerCardInfo?: CustomerCardInfo;
  customerActivity?: CustomerActivity | null;
}

export interface SessionMessage {
  contentType: InquiryContentType;
  content: string;
  /** Milliseconds since the epoch where the page tells them, else the time as it is shown. */
  time: string | number;
  role: 'BUYER' | 'SELLER';
  messageId: string;
  cid: string;
  id: string;
  name: string;
  urls?: string[];
  contentPayload?: VideoPayload | FilePayload | CardPayload;
  translatedContent?: string;
}

export type ShownMessage = Pick<SessionMessage, 'messageId' | 'role'>;

interface VideoPayload {
  videoSrc?: string;
  posterUrl?: string;
}

interface FilePayload {
  fileName?: string;
  fileSize?: string | number;
  fileUrl?: string;
}

/** Of an inquiry, an order, a catalogue, a product or a recommendation. */
export interface CardPayload {
  cardUrl: string;
  orderId?: string;
  productId?: string;
  imageUrls?: string[];
  rows?: string[];
}

export interface CustomerCardInfo {
  companyName: string | null;
  email: string | null;
  countryName: string | null;
  registrationTime: string | null;
  buyerTags: string[];
}

/** The buyer's last 90 days, in the texts that the page shows. */
export interface CustomerActivity {
  summary: Record<
    'productViews' | 'validInquiries' | 'validRfqs' | 'loginDays' | 'spamInquiries' | 'blacklisted',
    string | null
  >;
  recentSearches: string | null;
  preferredIndustries: string | null;
  latestProductInquiriesImages: string[];
  totalTransactions: Record<'totalTransactions' | 'totalTransactionVolumeUsd' | 'disputes', string | null>;
}

/** Conversations with unread messages that the user has not been told of. */
export interface UnreadNews {
  sessions: Pick<SessionMeta, 'cid' | 'name' | 'unreadCount' | 'lastMessageContent' | 'contactTime'>[];
  timestamp: number;
}

export interface SendReceipt {
  success: true;
  message: string;
}

export interface ConversationRef {
  ali_inquirer_id: string;
}

/** What a reply carries besides its text or its picture. */
export interface ReplyTerms {
  /** The page must have this conversation open. */
  ali_inquirer_id?: string;
}

/** The methods of the page that a call can name: what each takes, and what it gives. */
export interface PageMethods {
  /** The top of the list, as the other two that begin there. */
  loadSessionList(): SessionMeta[];
  scrollLoadSessionList(anchor?: string | ConversationRef): SessionMeta[];
  scrollLoadSessionListTop(): SessionMeta[];
  scrollLoadSessionListPrev(): SessionMeta[];
  /** After a call that has come to the last row. False where no further ones have come in the time that the page takes. */
  untilListGrows(nothing?: undefined): boolean;
  /** Each of these three answers for the named conversation or not at all, however late its messages come. */
  loadSessionDetail(conversation: string | ConversationRef): SessionDetail | null;
  scrollLoadHistory(conversation: string | ConversationRef): SessionDetail | null;
  /** With `knownId` it goes back to that message only. */
  scrollLoadHistoryToTop(conversation: string | (ConversationRef & {knownId?: string})): SessionDetail | null;
  /** The rest works on whichever conversation is open. This gives what is drawn of it, or of the named one alone, at once. */
  readOpenSession(conversation?: ConversationRef): SessionDetail | null;
  /** Waits for the customer card, on request also for the buyer's activity, which comes later. */
  getCustomerDetailInfo(wanted?: {withActivity?: boolean}): SessionDetail;
  /** Both answer once the page has taken the reply, and tell of their progress right before they press its button. */
  sendMessage(reply: string | (ReplyTerms & {message: string})): SendReceipt | undefined;
  uploadImageFromComputer(picture: ReplyTerms & {imageFile: string | Blob}): SendReceipt;
  hasTransferHistoryNotice(): boolean;
  extractTransferHistory(nothing?: undefined): SessionDetail | null;
}

export type PageMethod = keyof PageMethods;
export type PageResult<Method extends PageMethod> = ReturnType<PageMethods[Method]>;

export interface ErrorRecord {
  /**
   * "LIST_NOT_READY" while the page has yet to draw its list; "LIST_GOES_ON" where a row was sought in vain, but the
   * page may fetch more; "NOT_CERTAIN" where a reply was clicked off and has not been seen since; "DOM_NOT_READY",
   * "TIMEOUT", "UNKNOWN" …
   */
  code: string | number;
  message: string;
}

export interface CallMessage {
  id: string;
  type: 'CALL';
  method: string;
  params?: unknown;
}

export interface ResultMessage {
  id: string;
  type: 'RESULT';
  ok: boolean;
  result?: unknown;
  error?: ErrorRecord;
}

/** The call goes on, but has no more need of the list. Told again as it gets ahead. */
export interface ProgressMessage {
  type: 'PROGRESS';
  id: string;
}

/** The top of the list, as soon as it is there and after each change. Without rows there are no buyers. */
export interface ListMessage {
  type: 'EVENT';
  name: 'SESSION_LIST_CHANGED';
  data: {
    sessions: SessionMeta[];
    /** Further rows have come since a call has last come to the end. */
    hasGrown?: boolean;
  };
}

/** The conversation that the page has open, as it is drawn: as soon as it comes and after each change. */
export interface ConversationMessage {
  type: 'EVENT';
  name: 'CONVERSATION_CHANGED';
  data: {session: SessionDetail};
}

/** The first word of a new document: from here on it takes calls. */
export interface DocumentMessage {
  type: 'DOCUMENT';
}

/** Sent by every document as soon as it is known, and again when it changes. */
export interface LoginStatusMessage {
  type: 'LOGIN_STATUS';
  isLoggedIn: boolean;
  aliId?: string;
  name?: string;
}

export interface ConsoleLogMessage {
  type: 'CONSOLE_LOG';
  level: 'log' | 'error' | 'warn' | 'info' | 'debug';
  message: string;
  stack: string;
  timestamp: string;
}

export type PageMessage =
  | ResultMessage
  | ProgressMessage
  | ListMessage
  | ConversationMessage
  | DocumentMessage
  | LoginStatusMessage
  | ConsoleLogMessage;
