import type {Inquirer, InquirerMessage} from '@/api/inquirers';
import type {LoadPhase} from '@/core/loadPhase';
import type {SessionMeta, SessionTag} from '@/onetalk/protocol';

/** One conversation of the seller's inbox. It stays the same object for as long as the page shows the same. */
export interface InquirerListItem {
  /** The conversation's id, as text in any case. */
  id: string;
  /** Null for a row that the page gave no id, and that cannot be opened. */
  ali_inquirer_id: string | null;
  owner_ali_id: string;
  inquirer_name: string;
  unread_count: number;
  last_message_content: string;
  last_message?: {content: string};
  contactTime: string;
  countryStyle: string;
  levelTagIcon: string;
  tagList: SessionTag[];
  sessionMeta: SessionMeta;
}

export interface SelectedInquirer extends InquirerListItem {
  ali_inquirer_id: string;
  /** Empty until the backend has told it, and where it does not know the buyer. */
  backend_inquirer_id: string;
}

/** The copy of a reply that shows until the backend has the reply itself. */
export interface PendingInquiryMessage extends Partial<InquirerMessage> {
  /** Negative, so never that of a stored message. */
  id: number;
  inquirer_id: number;
  type: 'SELLER';
  content: string;
  created_at: string;
  updated_at: string;
  timestamp: string;
  /** Absent once it is sent. "uncertain": the page has taken it, and has not shown it yet. */
  _status?: 'sending' | 'error' | 'uncertain';
  _tempId: string;
}

export type InquiryMessage = (InquirerMessage & {_status?: never; _tempId?: never}) | PendingInquiryMessage;

export type InquirerListEnd =
  | 'unknown'
  /** The page was asked for further rows, and may be fetching them. */
  | 'awaited'
  /** The page has given none when it was asked. */
  | 'reached';

export interface InquirerListMembers {
  /** In the page's order. */
  aliInquirers: InquirerListItem[];
  /** What is known of them. Only a list that the page has drawn can be read. */
  aliInquirersPhase: LoadPhase;
  aliInquirerLoading: boolean;
  aliInquirerLoadingMore: boolean;
  aliInquirerTotal: number;
  /** The page has no further rows. */
  showNoNewInquirersTip: boolean;
  /** What is known of the rows behind the last one. */
  aliInquirersEnd: InquirerListEnd;
  /** Merges in what the page lists on top, once it has a list. Fails when the page does. */
  refreshAliInquirerList(): Promise<void>;
  /** Replaces the list by the top of the page's. Fails when the page does. */
  hardRefreshAliInquirerList(): Promise<void>;
  loadMoreAliInquirers(lastAliId?: string | null): Promise<void>;
  /** Reads the page's list on until this conversation is listed, the list ends, or nobody waits any more. */
  seekAliInquirer(aliInquirerId: string, isWanted: () => boolean): Promise<void>;
  /** Reads the page's list on until it ends, for as long as that is wanted. `onRead` is waited for after each stretch. */
  readOnAliInquirers(isWanted: () => boolean, onRead?: () => unknown): Promise<void>;
  /**
   * Every inquirer that the backend holds for the signed-in seller. `show` is given those that are there so far,
   * for as long as it does not return false. Fails when one page of them does.
   */
  getAllInquirer(show?: (inquirers: readonly Inquirer[]) => boolean | void): Promise<Inquirer[]>;
}

export interface OpenInquirerMembers {
  selectedAliInquirer: SelectedInquirer | null;
  selectedAliItem: string | undefined;
  setSelectedAliItem(id: string | undefined): void;
  /** Starts the opening; false for a row that cannot be opened. */
  onAliInquirerSelect(row: InquirerListItem): boolean;
  handleMobileAliInquirerSelect(row: InquirerListItem): boolean;
  closeAliInquirer(): void;
  /** Opens a listed conversation by its id; false when there is none. */
  handleBackToAli(aliInquirerId: string | number): boolean;
  /** Waits until the backend has told who the selected buyer is, and asks again where it gave no answer. Never fails. */
  identifyAliInquirer(): Promise<void>;
}

/** What the page does with the selected conversation. */
export type PageConversation =
  /** It has yet to show it, or its newest message, however long that takes. */
  | 'coming'
  | 'here'
  /** It does not list it, or cannot show it. So it may hold more than the backend knows of. */
  | 'missing'
  /** Nobody is signed in to it any more. */
  | 'signedOut';

export interface InquiryMessageMembers {
  /** Always those of the selected inquirer, the oldest first. */
  aliMessages: InquiryMessage[];
  aliConversation: PageConversation;
  /** The page shows the first message: it has given nothing older when it was asked. */
  isAliHistoryWhole: boolean;
  /** Neither the page nor the backend has said anything about the messages. */
  aliMessageLoading: boolean;
  aliMessageLoadingMore: boolean;
  aliMessagePage: number;
  /** How many the backend holds. */
  aliMessageTotal: number;
  loadMoreAliMessages(): Promise<void>;
  /** Sees to it that the page has the conversation open, and marks what was written since as read. */
  refreshAliInquirerMessages(
    inquirer: Partial<Pick<SelectedInquirer, 'ali_inquirer_id' | 'backend_inquirer_id'>>,
  ): Promise<void>;
}

export interface BuyerDataMembers {
  /** Sees to it that the backend holds the whole conversation, for the assistant to read. */
  loadFullSessionMessages(): Promise<void>;
  /** Stores the selected inquirer's customer card once the page shows it, and then his activity. Fails when the page does. */
  syncCustomerDetailInfo(): Promise<void>;
  /** Rises with each part of a customer card that the backend has taken. */
  aliCardsStored: number;
  /** Fails whenever there is no record to give. */
  loadAliCustomerInfo(): Promise<Inquirer>;
}

export interface ReplyMembers {
  /** Fails, after telling the user, when the reply was not sent. Its copy then keeps the text. */
  sendAliMessage(text: string): Promise<void>;
  sendAliImage(): Promise<void>;
  retryAliPendingMessage(tempId: string): Promise<void>;
  addAliPendingMessage(
    content: string,
    inquirerId: number,
    extra?: Pick<PendingInquiryMessage, 'content_type' | 'url_list'>,
  ): PendingInquiryMessage;
  /** Anything but "success" marks the copy as failed. */
  updateAliPendingMessageStatus(tempId: string, status: string): void;
  removeAliPendingMessage(tempId: string): void;
  /** A text on its way to the reply box. */
  aliTmInputMessage: string;
  /** The conversation that this text is meant for, where it was named. */
  aliTmInputInquirerId: string | undefined;
  /** What this text was made from. */
  aliTmInputSource: string;
  setAliTmInputMessage(text: string, aliInquirerId?: string, source?: string): void;
}

export type InquiryMembers = InquirerListMembers &
  OpenInquirerMembers &
  InquiryMessageMembers &
  BuyerDataMembers &
  ReplyMembers;
