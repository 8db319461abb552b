import type {
  MembershipStatus,
  OrganizationRole,
  PointsFlow,
  UserInfo,
  WechatSubscription,
} from './records.ts';

// What the backend keeps, where that is more than the records that it sends.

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
  /** Set by accepting an invitation. What was spent before is none of the organisation's. */
  joined_at?: string;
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

interface MailAttachment {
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
