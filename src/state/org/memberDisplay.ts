import type {MemberQuota, OrganizationMember} from '@/api/organizationRecords';
import {groupDigits} from '@/core/groupDigits';
import {getFirstCharacter} from '@/core/text';
import {parseServerTime, twoDigits} from '@/core/time';
import {colors} from '@/ui/designTokens';
import {palette} from '@/ui/tokens';

export const STATUS_ACTIVE_COLOR = colors.semantic.success[600];
export const STATUS_ACTIVE_BG = 'rgba(34, 197, 94, 0.1)';
export const STATUS_PENDING_COLOR = '#ca8a04';
export const STATUS_PENDING_BG = 'rgba(234, 179, 8, 0.1)';

/** A narrower window scrolls the member table sideways. */
export const TEAM_TABLE_MIN_WIDTH = 960;
export const TEAM_TABLE_MAX_WIDTH = 1200;

/** The columns of the member table in their order. */
export const TEAM_MEMBER_TABLE_COLUMN_CONFIG = {
  member: {widthPercent: '25%', minWidth: 200},
  role: {widthPercent: '12.5%', minWidth: 120},
  status: {widthPercent: '12.5%', minWidth: 120},
  quota: {widthPercent: '25%', minWidth: 180},
  join: {widthPercent: '12.5%', minWidth: 120},
  action: {widthPercent: '12.5%', minWidth: 120},
} as const;

type TeamTableColumn = keyof typeof TEAM_MEMBER_TABLE_COLUMN_CONFIG;

/** Header and cells of a column take the same values, so that they line up. */
export function getTeamTableColumnProps(column: TeamTableColumn) {
  const {widthPercent, minWidth} = TEAM_MEMBER_TABLE_COLUMN_CONFIG[column];
  return {width: widthPercent, minWidth};
}

export type MemberNames = Partial<Pick<OrganizationMember, 'nickname' | 'username' | 'email'>>;

export function getMemberDisplayName({nickname, username, email}: MemberNames): string {
  return nickname?.trim() || username?.trim() || email?.trim() || '未命名成员';
}

export function getMemberInitial(member: MemberNames): string {
  return getFirstCharacter(getMemberDisplayName(member));
}

/** Whoever has been in the team has left something there to be looked at, also after he was switched off. */
export const hasJoined = ({status}: Pick<OrganizationMember, 'status'>): boolean =>
  status === 'active' || status === 'inactive';

export function isAdminRole(role?: string): boolean {
  return role === 'super_admin' || role === 'admin';
}

export function getRoleLabel(role?: string): string {
  return isAdminRole(role) ? '管理员' : '成员';
}

const STATUS_LABELS = new Map([
  ['active', '已激活'],
  ['pending', '待激活'],
  ['inactive', '已停用'],
  ['rejected', '已拒绝'],
]);

export function getStatusLabel(status = ''): string {
  return STATUS_LABELS.get(status) ?? status;
}

export function getAccountStatusEditLabel(status?: string): string {
  return status === 'active' ? '活跃' : getStatusLabel(status);
}

export interface MemberStatusStyle {
  textColor: string;
  backgroundColor: string;
  dotColor: string;
}

export function getStatusStyle(status?: string): MemberStatusStyle {
  if (status === 'active') {
    return {
      textColor: STATUS_ACTIVE_COLOR,
      backgroundColor: STATUS_ACTIVE_BG,
      dotColor: STATUS_ACTIVE_COLOR,
    };
  }
  if (status === 'pending') {
    return {
      textColor: STATUS_PENDING_COLOR,
      backgroundColor: STATUS_PENDING_BG,
      dotColor: STATUS_PENDING_COLOR,
    };
  }
  return {
    textColor: palette.text_2,
    backgroundColor: palette.bg_3,
    dotColor: 'rgba(45, 54, 68, 0.4)',
  };
}

export function formatNumber(value: number): string {
  return groupDigits(Math.round(value));
}

export interface QuotaDisplayInfo {
  usedLabel: string;
  totalLabel: string;
  ratioLabel: string;
  /** 0 to 100, for the bar. */
  percent: number;
  isHighUsage: boolean;
  isEnabled: boolean;
}

const HIGH_USAGE_PERCENT = 90;

export function getQuotaDisplayInfo(quota?: Partial<MemberQuota> | null): QuotaDisplayInfo {
  const total = quota?.quota_points ?? 0;
  const isEnabled = quota?.quota_enabled === true && total > 0;
  const used = quota?.month_used_points;
  const percent = isEnabled ? Math.min(100, Math.round(((used ?? 0) / total) * 100)) : 0;
  return {
    usedLabel: used === undefined && !isEnabled ? '--' : formatNumber(used ?? 0),
    totalLabel: isEnabled ? formatNumber(total) : '--',
    ratioLabel: `${percent}%`,
    percent,
    isHighUsage: percent >= HIGH_USAGE_PERCENT,
    isEnabled,
  };
}

export interface SeatStatsDisplay {
  assigned: string;
  remaining: string;
}

export function getSeatStatsDisplay(used?: number | null, limit?: number | null): SeatStatsDisplay {
  const assigned = used ?? 0;
  return {
    assigned: String(assigned),
    remaining: typeof limit === 'number' ? String(Math.max(0, limit - assigned)) : '--',
  };
}

/** The local calendar date of a server time, as "2024-03-05". */
export function formatJoinDate(createdAt?: string | null): string {
  const date = createdAt ? parseServerTime(createdAt) : new Date(NaN);
  if (Number.isNaN(date.getTime())) return '--';
  return [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-');
}

/** The record of somebody who has not accepted is as old as his invitation. */
export const getJoinDate = ({
  status,
  created_at,
}: Pick<OrganizationMember, 'status' | 'created_at'>): string =>
  status === 'pending' || status === 'rejected' ? '--' : formatJoinDate(created_at);
