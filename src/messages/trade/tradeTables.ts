import {normalizeTendataRecord} from '@/state/chat/actions/streamedRecords';
import {
  formatTendataAmount,
  formatTendataArrayField,
  formatTendataDate,
  getTendataLocation,
} from '@/state/chat/actions/tendataTexts';
import type {TendataRecord, TendataRole} from '@/state/chat/types';

interface Column {
  header: string | Record<TendataRole, string>;
  /** Absent: what the other columns leave. */
  width?: number;
  isRight?: boolean;
  cell: (row: TendataRecord, role: TendataRole) => string;
}

export const COLUMNS: readonly Column[] = [
  {header: '日期', width: 97, cell: row => formatTendataDate(row.date)},
  {header: 'HS CODE', width: 88, cell: row => formatTendataArrayField(row.hsCode)},
  {header: '货物描述', cell: row => formatTendataArrayField(row.goodsDesc)},
  {header: {importer: '采购地', exporter: '出口地'}, width: 88, cell: getTendataLocation},
  {
    header: '金额（$）',
    width: 97,
    isRight: true,
    cell: row => formatTendataAmount(row.sumOfUsd).replace(/^\$/, ''),
  },
];

export const headerOf = ({header}: Column, role: TendataRole): string =>
  typeof header === 'string' ? header : header[role];

const TITLES: Record<TendataRole, string> = {importer: '采购数据', exporter: '出口数据'};

export const titleOf = (role: TendataRole, owner = ''): string =>
  owner ? `${owner} · ${TITLES[role]}` : TITLES[role];

/** The rows of both tables, from records as the server sends them; what is no list counts as an empty one. */
export function readTables(records: unknown): Record<TendataRole, TendataRecord[]> {
  const rows = (Array.isArray(records) ? records : [])
    .map(normalizeTendataRecord)
    .filter((row): row is TendataRecord => row !== null);
  return {
    importer: rows.filter(({role}) => role === 'importer'),
    exporter: rows.filter(({role}) => role === 'exporter'),
  };
}
