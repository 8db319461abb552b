/**
 * What the app and its scripts in the inbox page say to each other. Every message is one JSON text.
 * Types only, so the page scripts can use this file without carrying any of the app along.
 */

/** One row of the page's conversation list. */
export interface SessionMeta {
  /** The conversation's id, the app's `ali_inquirer_id`. */
  cid: string | null;
  /** The buyer's account id. */
  id: string;
  name: string;
  lastMsgId: string;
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

/** One opened conversation. The look of its row comes only with the customer card and a transferred history. */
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
  /** Only from a pull of the whole history: whether it got to the first message. */
  hasReachedTop?: boolean;
  /** Never for a group. */
  customerCardInfo?: CustomerCardInfo;
  customerActivity?: CustomerActivity | null;
}

export type MessageContentType =
  'text' | 'image' | 'video' | 'file' | 'inquiry' | 'order' | 'catalog' | 'product' | 'recommend';

export interface SessionMessage {
  contentType: MessageContentType;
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

export interface VideoPayload {
  videoSrc?: string;
  posterUrl?: string;
}

export interface FilePayload {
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

export interface UnreadSession {
  cid: string;
  name: string;
  unreadCount: number;
  lastMessageContent: string;
  contactTime: string;
}

export interface UnreadNews {
  sessions: UnreadSession[];
  timestamp: number;
}

export interface UnreadCheck {
  checked: boolean;
  newSessionsCount: number;
  error?: string;
}

export interface SendReceipt {
  success: true;
  message: string;
}

export interface ConversationRef {
  ali_inquirer_id: string;
}

/** The methods of the page that a call can name: what each takes, and what it gives. */
export interface PageMethods {
  loadSessionList(): SessionMeta[];
  scrollLoadSessionList(anchor?: string | ConversationRef): SessionMeta[];
  scrollLoadSessionListTop(): SessionMeta[];
  scrollLoadSessionListPrev(): SessionMeta[];
  checkUnreadMessages(): UnreadCheck;
  /** Each of these three answers for the named conversation or not at all. */
  loadSessionDetail(conversation: string | ConversationRef): SessionDetail | null;
  scrollLoadHistory(conversation: string | ConversationRef): SessionDetail | null;
  scrollLoadHistoryToTop(conversation: string | ConversationRef): SessionDetail | null;
  /** The rest works on whichever conversation is open. */
  getCustomerDetailInfo(): SessionDetail;
  sendMessage(reply: string | {message: string}): SendReceipt | undefined;
  uploadImageFromComputer(picture: {imageFile: string | Blob}): SendReceipt;
  hasTransferHistoryNotice(): boolean;
  extractTransferHistory(): SessionDetail | null;
}

export type PageMethod = keyof PageMethods;
export type PageResult<Method extends PageMethod> = ReturnType<PageMethods[Method]>;

export interface ErrorRecord {
  /** "TIMEOUT", "UNKNOWN", "INVALID_METHOD", "DOM_NOT_READY", 400 or 500. */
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

export interface EventMessage {
  type: 'EVENT';
  name: 'NEW_TM_UNREAD_MESSAGES';
  data: UnreadNews;
}

/** Sent by every new document, and again when its state changes. */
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

export type PageMessage = ResultMessage | EventMessage | LoginStatusMessage | ConsoleLogMessage;
