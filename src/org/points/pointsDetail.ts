import type {OrgPointsDetailItem, OrgPointsMonth} from '@/api/organizationRecords';
import {getFirstCharacter} from '@/core/text';
import {formatNumber} from '@/state/org/memberDisplay';

export const POINTS_DETAIL_TABLE_MIN_WIDTH = 460;
export const POINTS_DETAIL_TABLE_MAX_WIDTH = 1200;

/** The columns of the ledger in their order. */
export const POINTS_DETAIL_TABLE_COLUMN_CONFIG = {
  time: {width: '13%', minWidth: 104},
  member: {width: '25%', minWidth: 200},
  operation: {width: '16%', minWidth: 128},
  detail: {width: '28%', minWidth: 224},
  points: {width: '8%', minWidth: 64},
  action: {width: '10%', minWidth: 80},
} as const;

export const getPointsDetailTableColumnProps = (column: keyof typeof POINTS_DETAIL_TABLE_COLUMN_CONFIG) =>
  POINTS_DETAIL_TABLE_COLUMN_CONFIG[column];

export const formatPointsAmount = formatNumber;

export const formatPointsChange = (change: number): string =>
  (Math.round(change) > 0 ? '+' : '') + formatNumber(change);

export const formatEstimatedAvailableDays = (days?: number | null): string =>
  typeof days === 'number' && Number.isFinite(days) ? `~${formatNumber(days)} 天` : '--';

/** "2025-03" gives "3月"; what names no month stays as it is. */
export function formatAnalyticsMonthLabel(month: string): string {
  const number = Number.parseInt(month.split('-')[1] ?? '', 10);
  return number >= 1 && number <= 12 ? `${number}月` : month;
}

export const getTrendMaxValue = (months: readonly OrgPointsMonth[]): number =>
  Math.max(0, ...months.flatMap(month => [month.consumed_points, month.credited_points]));

export function buildTrendBarHeights(month: OrgPointsMonth, maxValue: number, areaHeight: number) {
  const heightOf = (points: number) =>
    maxValue > 0 && areaHeight > 0 ? (points / maxValue) * areaHeight : 0;
  return {consumedHeight: heightOf(month.consumed_points), creditedHeight: heightOf(month.credited_points)};
}

/** Up to four round amounts, evenly apart, for the lines behind the bars. */
export function getTrendTicks(maxValue: number): number[] {
  if (maxValue < 1) return [];
  const unit = 10 ** Math.max(0, Math.floor(Math.log10(maxValue / 5)));
  const step = [1, 2, 5, 10].map(factor => factor * unit).find(size => maxValue / size < 5) ?? maxValue;
  return Array.from({length: Math.floor(maxValue / step)}, (_, index) => (index + 1) * step);
}

type LedgerMember = OrgPointsDetailItem['member'];

export const getPointsDetailMemberDisplayName = (member: LedgerMember): string =>
  member?.nickname?.trim() || member?.email?.trim() || '未命名成员';

export const getPointsDetailMemberInitial = (member: LedgerMember): string =>
  getFirstCharacter(getPointsDetailMemberDisplayName(member));

export const getPointsDetailSubtitle = ({detail}: OrgPointsDetailItem): string =>
  detail?.chat_name?.trim() || '--';

export function getPointsDetailItemCount({detail}: OrgPointsDetailItem): number | undefined {
  const count = detail?.item_count;
  return typeof count === 'number' && count >= 0 ? Math.round(count) : undefined;
}

type LinkedItem = OrgPointsDetailItem & {detail: {chat_id: number | string}};

/** 0 is an id like any other. */
export const hasLinkedChat = (item: OrgPointsDetailItem): item is LinkedItem =>
  (item.detail?.chat_id ?? null) !== null;

export const keyOfMovement = ({flow_no, id}: OrgPointsDetailItem): string => flow_no || String(id);
