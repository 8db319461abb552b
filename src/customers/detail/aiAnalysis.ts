import {isPresent, isRecord} from '@/core/readers';

/** What the assistant found out about a company in one chat. */
export type AiAnalysis =
  {mode: 'blocks'; blocks: AnalysisBlock[]} | {mode: 'facts'; entries: [name: string, value: unknown][]};

export type AnalysisBlock =
  {type: 'text'; title: string; data: string} | {type: 'list'; title: string; data: AnalysisRow[]};

export interface AnalysisRow {
  label: string;
  value: string;
  evidence?: string;
}

type JsonObject = Record<string, unknown>;

function decode(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Some records carry the analysis one level deeper, under the same name. */
export const unwrapAdditionalInfoObject = (info: JsonObject): JsonObject =>
  isRecord(info.additional_info) ? info.additional_info : info;

/** The text of a value, if it says anything. */
const asText = (value: unknown): string | undefined =>
  typeof value === 'string' ? value : factValueToMarkdown(value) || undefined;

function readRow(raw: unknown): AnalysisRow[] {
  if (!isRecord(raw)) return [];
  const value = asText(raw.value);
  if (value === undefined) return [];
  const evidence = typeof raw.evidence === 'string' ? raw.evidence.trim() : '';
  return [{label: asText(raw.label) ?? '', value, ...(evidence && {evidence})}];
}

function readBlock(raw: unknown): AnalysisBlock[] {
  if (!isRecord(raw)) return [];
  const {type, data} = raw;
  const title = asText(raw.title) ?? '';
  const text = type === 'text' ? asText(data) : undefined;
  if (text !== undefined) return [{type: 'text', title, data: text}];
  if (type !== 'list' || !Array.isArray(data)) return [];
  const rows = data.flatMap(readRow);
  return rows.length > 0 ? [{type, title, data: rows}] : [];
}

/** Reads a chat link's `additional_info`, a record or its JSON text. Null when it holds no analysis. */
export function parseAiAnalysisFromAdditionalInfo(raw: unknown): AiAnalysis | null {
  const info = typeof raw === 'string' ? decode(raw) : raw;
  if (!isRecord(info)) return null;
  const {blocks: rawBlocks, facts} = unwrapAdditionalInfoObject(info);

  const blocks = Array.isArray(rawBlocks) ? rawBlocks.flatMap(readBlock) : [];
  if (blocks.length > 0) return {mode: 'blocks', blocks};

  const entries = isRecord(facts) ? Object.entries(facts).filter(([, value]) => asText(value)) : [];
  return entries.length > 0 ? {mode: 'facts', entries} : null;
}

/** The assistant writes numbers, lists, and yes or no as such. */
export function factValueToMarkdown(value: unknown): string {
  if (Array.isArray(value)) return value.map(factValueToMarkdown).filter(Boolean).join('、');
  if (typeof value === 'boolean') return value ? '是' : '否';
  if (isRecord(value)) return JSON.stringify(value, null, 2);
  return isPresent(value) ? String(value) : '';
}
