import {randomBytes, randomUUID} from 'node:crypto';
import type {
  Application,
  ChatMessage,
  Conversation,
  FileItem,
  Inquirer,
  InquirerMessage,
  MemberPackage,
  MembershipStatus,
  NotifyMessage,
  OrganizationRole,
  PointsFlow,
  ProspectCompany,
  ProspectTag,
  RechargePackage,
  Session,
  TradeFile,
  UserInfo,
  WechatSubscription,
} from './records.ts';
import {Table} from './table.ts';
import {DAY, serverTime} from './time.ts';

/** A record together with its owner. */
export type Owned<Row> = Row & {user_id: string};

type OrganizationField = 'org_id' | 'org_name' | 'org_role' | 'user_role' | 'org_status';

/** The phone number is kept with its country digits, "8613800138000". */
export interface User extends Omit<UserInfo, OrganizationField> {
  wechat_user_id: string;
  is_registration_admin: boolean;
  platform: {is_platform_admin: boolean; can_view: boolean; can_edit: boolean};
  /** Signs in with a password, as the app stores' reviewers do. */
  is_review_account: boolean;
  available_points: number;
  member_type: number;
  member_expire_at: string;
  package_discount_expire_at?: string;
  wechat_subscription: WechatSubscription | null;
  invitation_code: string;
  /** Whose code brought this user here. */
  invited_by: string;
}

export interface Organization {
  id: number;
  name: string;
  seat_limit: number | null;
  is_active: boolean;
}

export interface Membership {
  id: number;
  org_id: number;
  user_id: string;
  user_role: OrganizationRole;
  status: MembershipStatus;
  created_at: string;
  quota_enabled: boolean;
  quota_points: number | null;
}

/** An entry of the points ledger; the chat and the kind of use belong to the organisation's view. */
export interface LedgerEntry extends PointsFlow {
  user_id: string;
  biz_type: number;
  chat_id: number | null;
  chat_name: string;
  item_count?: number;
}

export interface Order {
  id: number;
  user_id: string;
  bizOrderNo: string;
  payBody: string;
  status: 'pending' | 'success' | 'failed';
}

export interface Notice {
  id: number;
  title: string;
  content: string;
  image_url: string;
  status: number;
  read_by: Set<string>;
}

export interface Version {
  id: number;
  version: string;
  created_at: string;
  changelog: string;
}

/** Messages marked as favourites or shared, under one name. */
export interface MessageGroup {
  id: number;
  user_id: string;
  name: string;
  created_at: string;
  chat_id: number;
  message_ids: number[];
  hash: string;
}

export interface FavoriteFile {
  id: number;
  user_id: string;
  file_id: number;
}

export interface MailAccount {
  id: number;
  user_id: string;
  email: string;
  email_provider_id: number;
  folders: {name: string; selectable: boolean}[];
}

export interface MailAttachment {
  filename: string;
  content_type: string;
  content: Uint8Array;
}

export interface Mail {
  id: number;
  account_id: number;
  folder: string;
  uid: number;
  from: string;
  from_email: string;
  from_avatar?: {color: string};
  subject: string;
  preview: string;
  /** With a zone: "2026-01-05T16:30:00+08:00". */
  date: string;
  is_seen: boolean;
  body_html?: string;
  body_text?: string;
  attachments: MailAttachment[];
}

export interface StoredObject {
  bytes: Uint8Array;
  type: string;
  owner: string;
}

/** Everything the backend knows. It lives as long as the process. */
export class State {
  readonly users = new Table<User>(1001, newUser);
  readonly sessions = new Map<string, {user_id: string; expires_at: number}>();
  /** Contacts to which a code was sent, with the moment of sending. */
  readonly codes = new Map<string, number>();
  readonly applications = new Table<Application>(1, id => ({
    id,
    user_id: '',
    user_type: 'individual',
    usage_purpose: '',
    created_at: serverTime(),
    approval_status: 'pending',
  }));

  readonly versions = new Table<Version>(1, id => ({
    id,
    version: '1.5.24',
    created_at: serverTime(),
    changelog: '',
  }));
  readonly notices = new Table<Notice>(1, id => ({
    id,
    title: '',
    content: '',
    image_url: '',
    status: 1,
    read_by: new Set(),
  }));
  readonly documents = new Map<string, string>();

  readonly chats = new Table<Conversation>(801, newChat, chat => chat.user_id);
  readonly messages = new Table<ChatMessage>(5001, newMessage, message => message.chat_id);
  readonly files = new Table<Omit<FileItem, 'url'>>(3001, newFile);
  readonly tradeFiles = new Table<Owned<TradeFile> & {id: number}>(701, newTradeFile);
  readonly favoriteGroups = new Table<MessageGroup>(401, newMessageGroup);
  readonly favoriteFiles = new Table<FavoriteFile>(451, id => ({id, user_id: '', file_id: 0}));
  readonly sharings = new Table<MessageGroup>(501, newMessageGroup);

  readonly inquirers = new Table<Owned<Inquirer>>(601, newInquirer);
  readonly inquirerMessages = new Table<InquirerMessage>(60001, newInquirerMessage, row => row.inquirer_id);

  readonly companies = new Table<ProspectCompany>(9001, newCompany, company => company.user_id);
  readonly tags = new Table<ProspectTag>(51, id => ({
    id,
    name: '',
    color: '',
    sort_order: 0,
    user_id: '',
    is_deleted: false,
  }));

  readonly ledger = new Table<LedgerEntry>(20001, newLedgerEntry, entry => entry.user_id);
  readonly rechargePackages: RechargePackage[] = [];
  readonly memberPackages: MemberPackage[] = [];
  readonly orders = new Table<Order>(1, id => ({
    id,
    user_id: '',
    bizOrderNo: '',
    payBody: '',
    status: 'pending',
  }));
  readonly notifyMessages = new Table<Owned<NotifyMessage>>(1, id => ({
    id,
    user_id: '',
    type: 'free',
    created_at: serverTime(),
  }));

  readonly organizations = new Table<Organization>(11, id => ({
    id,
    name: '',
    seat_limit: null,
    is_active: true,
  }));
  readonly memberships = new Table<Membership>(101, id => ({
    id,
    org_id: 0,
    user_id: '',
    user_role: 'member',
    status: 'active',
    created_at: serverTime(),
    quota_enabled: false,
    quota_points: null,
  }));

  readonly mailProviders: {id: number; name: string}[] = [];
  readonly mailAccounts = new Table<MailAccount>(21, id => ({
    id,
    user_id: '',
    email: '',
    email_provider_id: 0,
    folders: [{name: 'INBOX', selectable: true}],
  }));
  readonly mails = new Table<Mail>(30001, newMail, mail => mail.account_id);

  /** Object storage by "<bucket>/<path>". */
  readonly objects = new Map<string, StoredObject>();

  /** Numbers for prospect lists and other things that have no table. */
  #nextNumber = 31;
  nextNumber(): number {
    return this.#nextNumber++;
  }

  userByUuid(userId: string): User | undefined {
    return this.users.find(user => user.user_id === userId);
  }

  openSession(userId: string, lifetimeMs: number = 30 * DAY): Session {
    const session = {
      access_token: randomBytes(24).toString('hex'),
      refresh_token: randomBytes(24).toString('hex'),
      expires_at: Math.floor((Date.now() + lifetimeMs) / 1000),
      user_id: userId,
    };
    this.sessions.set(session.access_token, {user_id: userId, expires_at: session.expires_at});
    return session;
  }
}

function newUser(id: number): User {
  return {
    id,
    user_id: randomUUID(),
    nickname: `用户${id}`,
    username: '',
    email: '',
    phone: '',
    avatar: '',
    created_at: serverTime(),
    first_accessed: false,
    wechat_user_id: '',
    is_registration_admin: false,
    platform: {is_platform_admin: false, can_view: false, can_edit: false},
    is_review_account: false,
    available_points: 300,
    member_type: 0,
    member_expire_at: serverTime(Date.now() + 7 * DAY),
    wechat_subscription: null,
    invitation_code: randomBytes(3).toString('hex').toUpperCase(),
    invited_by: '',
  };
}

function newChat(id: number): Conversation {
  const now = serverTime();
  return {
    id,
    name: '新对话',
    user_id: '',
    latest_message: '',
    last_message_created_at: now,
    created_at: now,
    prospect_company_count: 0,
    report_count: 0,
    contacts_auto_approve_before: null,
    contacts_auto_reject_before: null,
  };
}

function newMessage(id: number): ChatMessage {
  return {
    id,
    chat_id: 0,
    created_at: serverTime(),
    type: 'USER',
    message: '',
    status: '',
    thinking: false,
    thinking_seconds: 0,
    files: [],
    quotes: [],
    interrupts: [],
    actions: [],
  };
}

function newFile(id: number): Omit<FileItem, 'url'> {
  const now = serverTime();
  return {
    id,
    user_id: '',
    chat_id: 0,
    created_at: now,
    updated_at: now,
    key: '',
    meta: {file_name: '未命名.md'},
  };
}

function newTradeFile(id: number): Owned<TradeFile> & {id: number} {
  return {
    id,
    user_id: '',
    query_company_name: '',
    updated_at: serverTime(),
    basic_info: {
      name: '',
      localName: '',
      businessAddress: '',
      country: '',
      industry: '',
      status: '',
      website: '',
      taxNo: '',
      europeanVatNo: '',
      businessDesc: '',
      incorporationDate: '',
      contactMethods: [],
      totalImportTrades: 0,
      totalExportTrades: 0,
    },
    contacts: [],
    trade_data: [],
  };
}

function newMessageGroup(id: number): MessageGroup {
  return {
    id,
    user_id: '',
    name: '',
    created_at: serverTime(),
    chat_id: 0,
    message_ids: [],
    hash: randomBytes(8).toString('hex'),
  };
}

function newInquirer(id: number): Owned<Inquirer> {
  return {
    id,
    user_id: '',
    ali_inquirer_id: '',
    owner_ali_id: '',
    inquirer_name: '',
    fully_sync: false,
    company: '',
    country: '',
    email: '',
    registered_at: '',
    tags: [],
    activity_90_days: {},
  };
}

function newInquirerMessage(id: number): InquirerMessage {
  return {
    id,
    inquirer_id: 0,
    ali_message_id: `local-${id}`,
    type: 'BUYER',
    timestamp: String(Date.now()),
    content: '',
    content_type: 'text',
    url_list: [],
    content_payload: null,
  };
}

function newCompany(id: number): ProspectCompany {
  return {
    id,
    user_id: '',
    display_name: '',
    domain: '',
    priority: '',
    prospect_type: 'importer',
    industry: '',
    employees: '',
    location: '',
    phone: '',
    country_code: '',
    email_addresses: [],
    key_words: [],
    is_read: false,
    created_at: serverTime(),
    facebook: '',
    linkedin: '',
    twitter: '',
    instagram: '',
    crunchbase: '',
    whatsapp: '',
    key_contact: [],
    trade_record: [],
    tags: [],
    chat_card_ids: [],
    chats: [],
  };
}

function newLedgerEntry(id: number): LedgerEntry {
  return {
    id,
    user_id: '',
    flow_no: `PF${String(id).padStart(12, '0')}`,
    title: '',
    created_at: serverTime(),
    total_points: 0,
    points_details: [],
    biz_type: 1,
    chat_id: null,
    chat_name: '',
  };
}

function newMail(id: number): Mail {
  return {
    id,
    account_id: 0,
    folder: 'INBOX',
    uid: id,
    from: '',
    from_email: '',
    subject: '',
    preview: '',
    date: new Date().toISOString(),
    is_seen: false,
    body_text: '',
    attachments: [],
  };
}
