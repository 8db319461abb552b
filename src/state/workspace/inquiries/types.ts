import type {Inquirer, InquirerMessage} from '@/api/inquirers';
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
  /** Absent once it is sent. */
  _status?: 'sending' | 'error';
  _tempId: string;
}

export type InquiryMessage = (InquirerMessage & {_status?: never; _tempId?: never}) | PendingInquiryMessage;

export interface InquirerListMembers {
  /** As the page listed them first; rows found later stand at the end. */
  aliInquirers: InquirerListItem[];
  aliInquirerLoading: boolean;
  aliInquirerLoadingMore: boolean;
  aliInquirerTotal: number;
  /** The last load added no row. */
  showNoNewInquirersTip: boolean;
  /** Merges in what the page lists now. Fails when the page does. */
  refreshAliInquirerList(): Promise<void>;
  /** Replaces the list by the top of the page's. Fails when the page does. */
  hardRefreshAliInquirerList(): Promise<void>;
  loadMoreAliInquirers(lastAliId?: string | null): Promise<void>;
  /** Reads the page's list on until this conversation is listed, the list ends, or nobody waits any more. */
  seekAliInquirer(aliInquirerId: string, isWanted: () => boolean): Promise<void>;
  /** Every inquirer that the backend holds for the signed-in seller. Fails when one page of them does. */
  getAllInquirer(): Promise<Inquirer[]>;
}

export interface OpenInquirerMembers {
  /** Null also while the next one is being looked up. */
  selectedAliInquirer: SelectedInquirer | null;
  selectedAliItem: string | undefined;
  setSelectedAliItem(id: string | undefined): void;
  /** Starts the opening; false for a row that cannot be opened. */
  onAliInquirerSelect(row: InquirerListItem): boolean;
  handleMobileAliInquirerSelect(row: InquirerListItem): boolean;
  /** Opens a listed conversation by its id; false when there is none. */
  handleBackToAli(aliInquirerId: string | number): boolean;
}

export interface InquiryMessageMembers {
  /** Always those of the selected inquirer, the oldest first. */
  aliMessages: InquiryMessage[];
  aliMessageLoading: boolean;
  aliMessageLoadingMore: boolean;
  aliMessagePage: number;
  /** How many the backend holds. */
  aliMessageTotal: number;
  /** The page did not open the conversation, so it may hold more than the backend knows of. */
  isAliConversationMissing: boolean;
  loadMoreAliMessages(): Promise<void>;
  refreshAliInquirerMessages(
    inquirer: Partial<Pick<SelectedInquirer, 'ali_inquirer_id' | 'backend_inquirer_id'>>,
  ): Promise<void>;
}

export interface BuyerDataMembers {
  /** Sees to it that the backend holds the whole conversation, for the assistant to read. */
  loadFullSessionMessages(): Promise<void>;
  /** Stores the selected inquirer's customer card. Fails when the page does. */
  syncCustomerDetailInfo(): Promise<void>;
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
  setAliTmInputMessage(text: string, aliInquirerId?: string): void;
}

export type InquiryMembers = InquirerListMembers &
  OpenInquirerMembers &
  InquiryMessageMembers &
  BuyerDataMembers &
  ReplyMembers;
