/** One assistant chat as the backend lists it. */
export interface Conversation {
  /** -1 and 0 stand for a chat that does not exist yet. */
  id: number;
  name: string;
  user_id?: string;
  latest_message?: string;
  last_message_created_at?: string;
  created_at?: string;
  updated_at?: string;
  company_name?: string;
  prospect_company_count?: number;
  report_count?: number;
  chat_card_id?: number | null;
  chat_card_name?: string;
  chat_card_title?: string;
  /** Backend id of the linked inquirer. */
  inquirer_id?: number | null;
  /** OneTalk conversation id of the linked inquirer; null after unlinking. */
  ali_inquirer_id?: string | null;
  inquirer_name?: string;
  inquirer_company_name?: string;
  inquirer_country?: string;
  inquirer_email?: string;
  inquirer_phone?: string;
  inquirer_position?: string;
  /** Until when contact look-ups are approved or refused without asking. */
  contacts_auto_approve_before?: string | null;
  contacts_auto_reject_before?: string | null;
}

/** The row that heads the list and stands for a chat yet to be started. */
export type NewChatPlaceholder = Conversation & {id: -1};

/** One generated file as the backend lists it. */
export interface FileItem {
  id: number;
  user_id: string;
  chat_id: number;
  chat_name?: string;
  inquirer_name?: string;
  company_name?: string;
  created_at?: string;
  updated_at: string;
  /** Path inside the storage bucket; answers link to a file by it. */
  key: string;
  url: string;
  feedback_type?: 'LIKE' | 'DISLIKE' | null;
  favorite_item_id?: number | null;
  meta: {file_name: string; type?: string; tendata_id?: number};
}

/** A file link found in the text of an answer. */
export interface FileLink {
  fileName: string;
  fileKey: string;
  filePath: string;
}

/** One published version of the Android app. */
export interface AppVersionItem {
  id?: number;
  version: string;
  created_at: string;
  changelog: string;
}

/** View state of the phone-sized layouts. */
export interface MobileNavState {
  showBottomNav: boolean;
  showConversationDetail: boolean;
  showFileDetail: boolean;
  showAliTmDetail: boolean;
  currentView: 'list' | 'detail' | 'menu' | 'aliMenu';
}

/** What linking a chat needs to know of a stored inquirer. */
export interface LinkableInquirer {
  id: number;
  ali_inquirer_id?: string | null;
  inquirer_name?: string;
}
