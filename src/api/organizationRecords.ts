import {
  aFlag,
  aNumber,
  asItCame,
  aText,
  aTextOrNumber,
  each,
  needed,
  orElse,
  recordOf,
  rowsOf,
} from '@/core/readers';

export type OrganizationRole = 'super_admin' | 'admin' | 'member';
export type OrganizationMemberStatus = 'active' | 'pending' | 'inactive' | 'rejected';

/** A member's monthly points. */
export interface MemberQuota {
  quota_enabled: boolean;
  /** Null while no limit is set. */
  quota_points: number | null;
  month_used_points: number;
}

export interface OrganizationMember {
  user_id: string;
  nickname: string;
  username: string;
  email: string;
  phone: string;
  user_role: OrganizationRole;
  status: OrganizationMemberStatus;
  /** When the member joined. */
  created_at: string;
  quota: MemberQuota;
}

export type OrganizationMemberDetail = OrganizationMember & {organization_user_id: number};

export interface OrganizationRecord {
  id: number;
  name?: string;
}

export interface OrganizationMemberPage {
  items: OrganizationMember[];
  total?: number;
  page?: number;
  page_size?: number;
}

export interface OrgPointsAccount {
  account_id: number;
  seat_used: number;
  /** Null without a limit. */
  seat_limit: number | null;
}

export interface OrgPointsMonth {
  /** As "2026-01". */
  month: string;
  consumed_points: number;
  credited_points: number;
}

export interface OrgPointsAnalytics {
  balance: {
    available_points: number;
    month_consumed_points: number;
    estimated_available_days: number | null;
  };
  /** The oldest month first. */
  trend: {months: OrgPointsMonth[]};
}

export interface OrgPointsDetailItem {
  id?: number | string;
  flow_no?: string;
  created_at?: string;
  member?: {nickname?: string; email?: string};
  operation_type?: {biz_type: number | string; title?: string};
  detail?: {chat_name?: string; chat_id?: number | string | null; item_count?: number};
  /** Above 0 a gain. */
  points_change: number;
}

export interface OrgLedgerPage {
  items: OrgPointsDetailItem[];
  total: number;
}

const readQuota = recordOf<MemberQuota>({
  quota_enabled: orElse(aFlag, false),
  quota_points: orElse(aNumber, null),
  month_used_points: orElse(aNumber, 0),
});

const readMember = recordOf<OrganizationMember>({
  user_id: needed(aText),
  ...each(orElse(aText, ''), 'nickname', 'username', 'email', 'phone', 'created_at'),
  user_role: value => aText(value) as OrganizationRole,
  status: value => aText(value) as OrganizationMemberStatus,
  quota: orElse(readQuota, {quota_enabled: false, quota_points: null, month_used_points: 0}),
});

export const readMemberPage = (page: OrganizationMemberPage) => ({
  ...page,
  items: rowsOf(readMember, page.items),
});

export const readMemberDetail = (detail: unknown) =>
  readMember(detail) as OrganizationMemberDetail | undefined;

export const readAccount = recordOf<OrgPointsAccount>({
  account_id: needed(aNumber),
  seat_used: orElse(aNumber, 0),
  seat_limit: orElse(aNumber, null),
});

const readMonth = recordOf<OrgPointsMonth>({
  month: needed(aText),
  ...each(orElse(aNumber, 0), 'consumed_points', 'credited_points'),
});

export const readAnalytics = ({balance, trend}: OrgPointsAnalytics): OrgPointsAnalytics => ({
  balance: {
    available_points: aNumber(balance.available_points) ?? 0,
    month_consumed_points: aNumber(balance.month_consumed_points) ?? 0,
    estimated_available_days: aNumber(balance.estimated_available_days) ?? null,
  },
  trend: {months: rowsOf(readMonth, trend.months)},
});

type PartOfMovement<Name extends keyof OrgPointsDetailItem> = NonNullable<OrgPointsDetailItem[Name]>;

const readMovement = recordOf<OrgPointsDetailItem>({
  id: aTextOrNumber,
  ...each(aText, 'flow_no', 'created_at'),
  member: recordOf<PartOfMovement<'member'>>(each(aText, 'nickname', 'email')),
  operation_type: recordOf<PartOfMovement<'operation_type'>>({biz_type: needed(aTextOrNumber), title: aText}),
  detail: recordOf<PartOfMovement<'detail'>>({
    chat_name: aText,
    chat_id: aTextOrNumber,
    item_count: asItCame,
  }),
  points_change: orElse(aNumber, 0),
});

export const readLedgerPage = ({items, total}: OrgLedgerPage): OrgLedgerPage => ({
  items: rowsOf(readMovement, items),
  total: aNumber(total) ?? 0,
});
