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

/** The assistant writes numbers and lists as such. Nothing for what says nothing. */
function asText(value: unknown): string | undefined {
  if (!Array.isArray(value)) return isPresent(value) ? factValueToMarkdown(value) : undefined;
  return value.map(asText).filter(isPresent).join('、') || undefined;
}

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

  const entries = isRecord(facts) ? Object.entries(facts) : [];
  return entries.length > 0 ? {mode: 'facts', entries} : null;
}

export function factValueToMarkdown(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (typeof value === 'string') return value;
  try {
    return JSON.stringify(value, null, 2) ?? String(value);
  } catch {
    return String(value);
  }
}
