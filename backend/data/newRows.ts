import {randomBytes, randomUUID} from 'node:crypto';
import type {
  ChatMessage,
  Conversation,
  FileItem,
  Inquirer,
  InquirerMessage,
  ProspectCompany,
  TradeFile,
} from './records.ts';
import type {LedgerEntry, Mail, MessageGroup, Owned, User} from './rows.ts';
import {DAY, serverTime} from './time.ts';

// The values of a new row where its maker names none.

export function newUser(id: number): User {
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

export function newChat(id: number): Conversation {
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

export function newMessage(id: number): ChatMessage {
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

export function newFile(id: number): Omit<FileItem, 'url'> {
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

export function newTradeFile(id: number): Owned<TradeFile> & {id: number} {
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

export function newMessageGroup(id: number): MessageGroup {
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

export function newInquirer(id: number): Owned<Inquirer> {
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

export function newInquirerMessage(id: number): InquirerMessage {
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

export function newCompany(id: number): ProspectCompany {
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

export function newLedgerEntry(id: number): LedgerEntry {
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

export function newMail(id: number): Mail {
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
