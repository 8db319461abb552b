/** The records as they go over the wire. All times are UTC without a zone unless a line says otherwise. */

export type Contact = {type: 'phone'; phone: string} | {type: 'email'; email: string};

export interface Session {
  access_token: string;
  refresh_token: string;
  /** Seconds since the epoch. */
  expires_at: number;
  user_id: string;
}

export type OrganizationRole = 'member' | 'admin' | 'super_admin';
export type MembershipStatus = 'active' | 'pending' | 'inactive' | 'rejected';

export interface UserInfo {
  id: number;
  user_id: string;
  nickname: string;
  username: string;
  email: string;
  phone: string;
  avatar: string;
  created_at: string;
  first_accessed: boolean;
  org_id?: number;
  org_name?: string;
  org_role?: OrganizationRole;
  user_role?: string;
  org_status?: MembershipStatus;
}

export interface Application {
  id: number;
  user_id: string;
  email?: string;
  phone?: string;
  user_type: 'individual' | 'organization';
  organization_name?: string;
  job_title?: string;
  usage_purpose: string;
  source_channel?: string;
  invitation_code_name?: string;
  created_at: string;
  approval_at?: string;
  approval_status: 'pending' | 'approved' | 'rejected' | 'inactivate' | 'invited';
}

export interface Conversation {
  id: number;
  name: string;
  user_id: string;
  latest_message: string;
  last_message_created_at: string;
  created_at: string;
  company_name?: string;
  prospect_company_count: number;
  report_count: number;
  chat_card_id?: number;
  chat_card_name?: string;
  chat_card_title?: string;
  inquirer_id?: number;
  ali_inquirer_id?: string | null;
  inquirer_name?: string;
  inquirer_company_name?: string;
  inquirer_country?: string;
  inquirer_email?: string;
  inquirer_phone?: string;
  inquirer_position?: string;
  contacts_auto_approve_before: string | null;
  contacts_auto_reject_before: string | null;
}

export interface MessageFile {
  key: string;
  mime_type: string;
}

export interface Quote {
  type: 'company_basic';
  id: number;
  display_name: string;
}

export interface PointsDetail {
  title: string;
  points: number;
}

export interface ChatMessage {
  id: number;
  chat_id: number;
  created_at: string;
  type: 'USER' | 'SYSTEM' | 'CANCELLED' | 'ERROR' | 'VIOLATION' | 'NOTIFICATION';
  message: string;
  status: string;
  thinking: boolean;
  thinking_seconds: number;
  files: MessageFile[];
  quotes: Quote[];
  /** An entry is null when its event carried no question. */
  interrupts: (Interrupt | null)[];
  actions: string[];
  report_key?: string;
  report_name?: string;
  feedback_type?: 'LIKE' | 'DISLIKE';
  total_points?: number | string;
  points_details?: PointsDetail[];
}

export interface ResumeValue {
  type: 'selection' | 'text_input' | 'reject';
  value: unknown;
  approval_id: string | number | null;
  remember_today: boolean;
  resume_at: string;
}

export interface InterruptOption {
  label: string;
  value: string | number;
  credit?: number;
  tags?: Record<string, string | number>;
}

export interface Interrupt {
  message: string;
  options?: InterruptOption[];
  allow_text_input?: boolean;
  allow_reject?: boolean;
  allow_remember_today?: boolean;
  remember_label?: string;
  approval_scope?: 'paid_tools_batch' | 'hunter_contacts_batch';
  approval_id?: string | number;
  start_index?: number;
  resume_value?: ResumeValue;
}

export interface ChatCard {
  id: number;
  user_id: string;
  title: string;
  type: string;
  discover_params: object;
  status: string;
  created_at: string;
  updated_at: string;
}

export interface CompanyCard {
  id: number;
  user_id: string;
  display_name: string;
  status?: string;
  created_at?: string;
  updated_at?: string;
}

export interface TradeRecord {
  id: string;
  role: 'importer' | 'exporter';
  /** A day: "2025-11-18". */
  date: string;
  hsCode: string[];
  goodsDesc: string[];
  countryOfOrigin: string;
  countryOfDestination: string;
  placeOfOriginCn: string;
  placeOfDestinationCn: string;
  sumOfUsd: number | string;
}

export interface FileItem {
  id: number;
  user_id: string;
  chat_id: number;
  chat_name?: string;
  inquirer_name?: string;
  company_name?: string;
  created_at: string;
  updated_at: string;
  /** "<user>/<chat>/<name>.md"; "" for trade data. */
  key: string;
  url: string;
  feedback_type?: 'LIKE' | 'DISLIKE';
  favorite_item_id?: number;
  meta: {file_name: string; type?: 'tendata'; tendata_id?: number};
}

export interface TradeFile {
  query_company_name: string;
  updated_at: string;
  basic_info: {
    name: string;
    localName: string;
    businessAddress: string;
    country: string;
    industry: string;
    status: string;
    website: string;
    taxNo: string;
    europeanVatNo: string;
    businessDesc: string;
    incorporationDate: string;
    contactMethods: {type: 'phone' | 'fax'; value: string}[];
    totalImportTrades: number;
    totalExportTrades: number;
  };
  contacts: {
    id: string;
    name: string;
    status: string;
    positionTag: string;
    position: string;
    email: string;
    location: string;
  }[];
  trade_data: {
    id: string;
    catalog: 'imports' | 'exports';
    date: string;
    sumOfUsd: number;
    goodsDesc: string[];
    hsCode: string[];
    quantity: number;
    quantityUnit: string;
    exporter: string;
    portOfDeparture: string;
    portOfArrival: string;
  }[];
}

export interface Inquirer {
  id: number;
  ali_inquirer_id: string;
  owner_ali_id: string;
  inquirer_name: string;
  last_message?: {content: string};
  fully_sync: boolean;
  company: string;
  country: string;
  email: string;
  registered_at: string;
  tags: string[];
  activity_90_days: object;
}

export interface InquirerMessage {
  id: number;
  inquirer_id: number;
  ali_message_id: string;
  type: 'BUYER' | 'SELLER';
  /** Milliseconds since the epoch. */
  timestamp: string;
  name?: string;
  content: string;
  content_type:
    'text' | 'image' | 'video' | 'file' | 'inquiry' | 'order' | 'catalog' | 'product' | 'recommend';
  url_list: string[];
  translated_content?: string;
  content_payload: object | null;
}

export interface ProspectTag {
  id: number;
  name: string;
  /** A colour marks a system tag, "" one of the user's own. */
  color: string;
  sort_order: number;
  user_id: string;
  is_deleted: boolean;
}

export interface KeyContact {
  name: string;
  title: string;
  email: string;
  linkedin?: string;
  email_status: 'valid' | 'invalid' | 'unknown';
  email_locked: boolean;
}

export type AnalysisBlock =
  | {type: 'text'; title: string; data: string}
  | {type: 'list'; title: string; data: {label: string; value: string; evidence?: string}[]};

interface CompanyInChat {
  chat_id: number;
  chat: {id: number; name: string; created_at: string};
  files: {id: number; key: string; meta: {file_name: string}}[];
  additional_info: {blocks: AnalysisBlock[]} | {facts: Record<string, unknown>} | string;
}

export interface ProspectCompany {
  id: number;
  user_id: string;
  display_name: string;
  domain: string;
  priority: 'p1' | 'p2' | 'p3' | '';
  prospect_type: string;
  industry: string;
  employees: string;
  location: string;
  phone: string;
  country_code: string;
  email_addresses: string[];
  key_words: string[];
  is_read: boolean;
  created_at: string;
  facebook: string;
  linkedin: string;
  twitter: string;
  instagram: string;
  crunchbase: string;
  whatsapp: string;
  key_contact: KeyContact[];
  trade_record: TradeRecord[];
  tags: ProspectTag[];
  chat_card_ids: number[];
  chats: CompanyInChat[];
}

export interface WechatSubscription {
  id: number;
  status: 'PENDING_SIGN' | 'SIGNED' | 'TERMINATED';
  member_package_id: number;
  next_deduct_at: string;
  signed_at?: string;
  created_at: string;
  contract_code: string;
}

export interface PointsFlow {
  id: number;
  flow_no: string;
  title: string;
  created_at: string;
  total_points: number;
  expire_at?: string;
  points_details: PointsDetail[];
}

export interface MemberPackage {
  id: number;
  member_type: number;
  title: string;
  member_key: string;
  member_price: number;
  member_original_price: number;
  first_month_price: number;
  member_points: number;
  description: string;
}

export interface RechargePackage {
  package_code: string;
  package_price: number;
  package_points: number;
}

export interface NotifyMessage {
  id: number;
  type: 'inviter' | 'free' | 'subscription' | 'invitee' | 'questionnaire';
  created_at: string;
}
