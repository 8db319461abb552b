import {isRecord} from '@/core/readers';
import type {ChatCard, ChatId, CompanyBasicSummary, MessageId, TendataRecord, TendataRole} from '../types';
import {asNumber, asOptionalText, asText, withoutAbsent} from './looseValues';

export function buildChatCardFromSsePayload(
  payload: unknown,
  chatId: ChatId | null | undefined,
  messageId: MessageId,
): ChatCard {
  const source = isRecord(payload) ? payload : {};
  const now = new Date().toISOString();
  return {
    id: asNumber(source.id) ?? 0,
    chat_id: asNumber(chatId) ?? 0,
    chat_messages_id: asNumber(messageId) ?? 0,
    user_id: asText(source.user_id),
    title: asText(source.title),
    type: asText(source.type),
    discover_params: source.discover_params ?? {},
    status: asText(source.status),
    created_at: asOptionalText(source.created_at) ?? now,
    updated_at: asOptionalText(source.updated_at) ?? now,
  };
}

export function buildCompanyBasicFromSsePayload(
  payload: unknown,
  chatId: ChatId | null | undefined,
  messageId: MessageId,
): CompanyBasicSummary {
  const source = isRecord(payload) ? payload : {};
  return withoutAbsent({
    id: asNumber(source.id) ?? 0,
    user_id: asText(source.user_id),
    display_name: asText(source.display_name ?? source.title).trim(),
    chat_id: asNumber(chatId),
    chat_message_id: asNumber(messageId),
    status: asOptionalText(source.status),
    created_at: asOptionalText(source.created_at),
    updated_at: asOptionalText(source.updated_at),
  });
}

function trimmedOrNull(value: unknown): string | null {
  return asText(value).trim() || null;
}

function trimmedListOrNull(value: unknown): string[] | null {
  if (!Array.isArray(value)) return null;
  const texts = value.map(entry => asText(entry).trim()).filter(text => text !== '');
  return texts.length > 0 ? texts : null;
}

const isTendataRole = (role: string): role is TendataRole => role === 'importer' || role === 'exporter';

/** Nothing for a record without an id or with a role that is neither importer nor exporter. */
export function normalizeTendataRecord(raw: unknown): TendataRecord | null {
  if (!isRecord(raw)) return null;
  const role = String(raw.role || 'importer').trim();
  const id = asText(raw.id).trim();
  if (!isTendataRole(role) || id === '') return null;
  return {
    id,
    role,
    date: trimmedOrNull(raw.date),
    hsCode: trimmedListOrNull(raw.hsCode),
    goodsDesc: trimmedListOrNull(raw.goodsDesc),
    countryOfOrigin: trimmedOrNull(raw.countryOfOrigin),
    countryOfDestination: trimmedOrNull(raw.countryOfDestination),
    placeOfOriginCn: trimmedOrNull(raw.placeOfOriginCn),
    placeOfDestinationCn: trimmedOrNull(raw.placeOfDestinationCn),
    sumOfUsd: typeof raw.sumOfUsd === 'number' ? finiteOrNull(raw.sumOfUsd) : trimmedOrNull(raw.sumOfUsd),
  };
}

const finiteOrNull = (value: number) => (Number.isFinite(value) ? value : null);
