import {asItCame, aText, each, isPresent, isRecord, orElse, recordOf} from '@/core/readers';
import type {
  ChatCard,
  ChatCardAction,
  ChatId,
  ChatMessage,
  CompanyBasicAction,
  CompanyBasicSummary,
  MessageAction,
  MessageId,
  ReportAction,
  TendataAction,
  TendataRecord,
  TendataRole,
} from './types';

export const FINISHED_CARD_STATUS = '已完成';

/** The one entry that is a word instead of JSON: the answer may be sent to the linked inquirer. */
export const INQUIRER_REPLY_ACTION = 'inquirer_reply';

/** A place behind any text. */
const AFTER_TEXT = 99999;

type Json = Record<string, unknown>;

const asText = (value: unknown) => (isPresent(value) ? String(value) : '');

const asOptionalText = (value: unknown) => (isPresent(value) ? String(value) : undefined);

/** The finite number that a value reads as; an absent value is no number. */
function asNumber(value: unknown): number | undefined {
  if (!isPresent(value) || value === '') return undefined;
  const number = Number(value);
  return Number.isFinite(number) ? number : undefined;
}

/** Leaves out the members without a value, so that stored entries hold only what is known. */
function withoutAbsent<T extends object>(record: T): T {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as T;
}

// --- Reading entries

function parseEntry(text: string): Json | undefined {
  // Most texts that are not JSON are the bare word; the exception costs more than this look.
  if (typeof text !== 'string' || !text.startsWith('{')) return undefined;
  try {
    const entry: unknown = JSON.parse(text);
    return isRecord(entry) ? entry : undefined;
  } catch {
    return undefined;
  }
}

function readCompanyBasic(stored: unknown): CompanyBasicSummary | undefined {
  if (!isRecord(stored)) return undefined;
  const id = asNumber(stored.id);
  if (id === undefined) return undefined;
  return withoutAbsent({
    id,
    user_id: asText(stored.user_id),
    display_name: asText(stored.display_name),
    title: asOptionalText(stored.title)?.trim(),
    status: asOptionalText(stored.status),
    created_at: asOptionalText(stored.created_at),
    updated_at: asOptionalText(stored.updated_at),
    chat_id: asNumber(stored.chat_id),
    chat_message_id: asNumber(stored.chat_message_id),
  });
}

const readChatCard = recordOf<ChatCard>({
  ...each(asItCame, 'id', 'chat_id', 'chat_messages_id', 'user_id', 'type', 'discover_params'),
  ...each(orElse(aText, ''), 'title', 'status', 'created_at', 'updated_at'),
});

/** Reads one entry of a message's `actions`; nothing for "inquirer_reply" and anything unreadable. */
export function parseMessageAction(text: string): MessageAction | undefined {
  const entry = parseEntry(text);
  if (!entry) return undefined;
  const index = entry.index === null ? 0 : Number(entry.index);
  if (!Number.isFinite(index)) return undefined;
  switch (entry.type) {
    case 'report':
      return withoutAbsent({
        type: 'report',
        index,
        key: asOptionalText(entry.key),
        name: asOptionalText(entry.name),
        status: asOptionalText(entry.status),
        created_at: asOptionalText(entry.created_at),
        updated_at: asOptionalText(entry.updated_at),
      });
    case 'chat_card': {
      const card = readChatCard(entry.card);
      return card && {type: 'chat_card', index, card};
    }
    case 'company_basic': {
      const companyBasic = readCompanyBasic(entry.company_basic);
      return companyBasic && {type: 'company_basic', index, companyBasic};
    }
    case 'tendata':
      return Array.isArray(entry.record) ? {type: 'tendata', index, record: entry.record} : undefined;
    default:
      return undefined;
  }
}

type ParsedActions = readonly (MessageAction | undefined)[];

// Lists of actions are never changed in place, so each is parsed once however often its message is drawn.
const parsedLists = new WeakMap<readonly string[], ParsedActions>();

function parseActions(actions: readonly string[] | null | undefined): ParsedActions {
  if (!Array.isArray(actions)) return [];
  let parsed = parsedLists.get(actions);
  if (!parsed) {
    parsed = actions.map(parseMessageAction);
    parsedLists.set(actions, parsed);
  }
  return parsed;
}

type WithActions = Pick<ChatMessage, 'actions'>;

/** A message shows one report: the first. */
export function extractReportActionFromMessage(message: WithActions): ReportAction | undefined {
  return parseActions(message.actions).find((action): action is ReportAction => action?.type === 'report');
}

const isChatCardAction = (action: MessageAction | undefined): action is ChatCardAction =>
  action?.type === 'chat_card' && asNumber(action.card.id) !== undefined;

export function extractChatCardActionFromMessage(message: WithActions): ChatCardAction | undefined {
  return parseActions(message.actions).find(isChatCardAction);
}

export function extractCompanyBasicActionsFromMessage(message: WithActions): CompanyBasicAction[] {
  const seen = new Set<number>();
  return parseActions(message.actions).filter((action): action is CompanyBasicAction => {
    if (action?.type !== 'company_basic' || seen.has(action.companyBasic.id)) return false;
    seen.add(action.companyBasic.id);
    return true;
  });
}

export function extractTendataActionsFromMessage(message: WithActions): TendataAction[] {
  return parseActions(message.actions)
    .filter((action): action is TendataAction => action?.type === 'tendata')
    .sort((a, b) => a.index - b.index);
}

export type CollectedChatCard = {messageId: MessageId; chatId: number | undefined; card: ChatCard};

/** The prospect lists of a chat, each once, in the order in which they first appear. */
export function collectChatCardActions(messages: ChatMessage[]): CollectedChatCard[] {
  const seen = new Set<unknown>();
  const collected: CollectedChatCard[] = [];
  for (const message of messages) {
    const action = extractChatCardActionFromMessage(message);
    if (!action || seen.has(action.card.id)) continue;
    seen.add(action.card.id);
    collected.push({messageId: message.id, chatId: message.chat_id, card: action.card});
  }
  return collected;
}

export type CollectedCompanyBasic = {
  messageId: MessageId;
  chatId: number | undefined;
  /** Place among the companies of its message. */
  actionIdx: number;
  companyBasic: CompanyBasicSummary;
};

/** The companies of a chat, each once, in the order in which they first appear. */
export function collectCompanyBasicActions(messages: ChatMessage[]): CollectedCompanyBasic[] {
  const seen = new Set<number>();
  const collected: CollectedCompanyBasic[] = [];
  for (const message of messages) {
    extractCompanyBasicActionsFromMessage(message).forEach(({companyBasic}, actionIdx) => {
      if (seen.has(companyBasic.id)) return;
      seen.add(companyBasic.id);
      collected.push({messageId: message.id, chatId: message.chat_id, actionIdx, companyBasic});
    });
  }
  return collected;
}

export function getChatSessionSidebarBadgeCount(messages: ChatMessage[], extra = 0): number {
  return collectChatCardActions(messages).length + collectCompanyBasicActions(messages).length + extra;
}

// --- Building records from the answer stream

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

// --- Changing a message's list of actions: each gives a new list, or the same one when nothing changes

const withCardId = (cardId: number) => (action: MessageAction | undefined) =>
  action?.type === 'chat_card' && asNumber(action.card.id) === cardId;

export function appendChatCardAction(message: WithActions, card: ChatCard): string[] {
  const actions = message.actions ?? [];
  if (parseActions(actions).some(withCardId(card.id))) return actions;
  return [...actions, JSON.stringify({index: AFTER_TEXT, type: 'chat_card', card})];
}

export function appendCompanyBasicAction(message: WithActions, summary: CompanyBasicSummary): string[] {
  const actions = message.actions ?? [];
  const isHeld = parseActions(actions).some(
    action => action?.type === 'company_basic' && action.companyBasic.id === summary.id,
  );
  if (isHeld) return actions;
  return [...actions, JSON.stringify({index: AFTER_TEXT, type: 'company_basic', company_basic: summary})];
}

export function updateChatCardActions(
  actions: string[],
  cardId: number,
  change: {title?: string; status?: string},
): {actions: string[]; found: boolean} {
  let found = false;
  const parsed = parseActions(actions);
  const updated = actions.map((text, position) => {
    if (!withCardId(cardId)(parsed[position])) return text;
    found = true;
    // The stored text again: it may hold members that the parsed form leaves out.
    const entry = parseEntry(text) as Json & {card: ChatCard};
    const card = {...entry.card};
    if (change.title !== undefined) card.title = change.title;
    if (change.status !== undefined) card.status = change.status;
    if (change.status === FINISHED_CARD_STATUS) card.updated_at = new Date().toISOString();
    return JSON.stringify({...entry, card});
  });
  return {actions: found ? updated : actions, found};
}

export function getChatCardMetaFromActions(
  actions: string[],
  cardId: number,
): {status?: string; title?: string} | undefined {
  const action = parseActions(actions).find(withCardId(cardId));
  if (action?.type !== 'chat_card') return undefined;
  return {status: asOptionalText(action.card.status), title: asOptionalText(action.card.title)?.trim()};
}

/** One entry holds all trade records of a message; its place moves to the present end of the text. */
export function appendTendataRecords(
  message: Pick<ChatMessage, 'actions' | 'message'>,
  records: TendataRecord[],
): string[] {
  const actions = message.actions ?? [];
  const index = message.message?.length ?? 0;
  const asEntry = (record: TendataRecord[]) => JSON.stringify({index, type: 'tendata', record});
  const position = actions.findIndex(text => parseEntry(text)?.type === 'tendata');
  if (position === -1) return [...actions, asEntry(records)];

  const stored = parseEntry(actions[position] ?? '')?.record;
  if (!Array.isArray(stored)) return actions;
  const held = stored.map(normalizeTendataRecord).filter(record => record !== null);
  const heldIds = new Set(held.map(record => record.id));
  const merged = [...held, ...records.filter(record => !heldIds.has(record.id))];
  return actions.map((text, at) => (at === position ? asEntry(merged) : text));
}

/** The answer carries a report from here on; its file is named when it is finished. */
export function appendReportAction(message: Pick<ChatMessage, 'actions' | 'message'>): string[] {
  const actions = message.actions ?? [];
  if (parseActions(actions).some(action => action?.type === 'report')) return actions;
  const index = message.message?.length ?? 0;
  return [...actions, JSON.stringify({index, type: 'report', key: '', name: ''})];
}

export function nameReportActions(actions: string[], key: string, name: string): string[] {
  const parsed = parseActions(actions);
  return actions.map((text, position) =>
    parsed[position]?.type === 'report' ? JSON.stringify({...parseEntry(text), key, name}) : text,
  );
}

export function findMessageIndexByMid(messages: ChatMessage[], mid: MessageId): number {
  const wanted = String(mid);
  return messages.findIndex(message => String(message.id) === wanted);
}

// --- Trade records as text

export function formatTendataAmount(value: number | string | null | undefined): string {
  if (value === null || value === undefined) return '-';
  if (typeof value === 'number') return Number.isFinite(value) ? `$${value.toLocaleString()}` : '-';
  const text = value.trim();
  if (text === '') return '-';
  const number = Number(text);
  return `$${Number.isFinite(number) ? number.toLocaleString() : text}`;
}

export function formatTendataArrayField(list: string[] | null | undefined): string {
  return list?.length ? list.join(', ') : '-';
}

export function formatTendataDate(value: string | null | undefined): string {
  return asText(value).trim() || '-';
}

type TendataPlaces = Pick<
  TendataRecord,
  'placeOfOriginCn' | 'countryOfOrigin' | 'placeOfDestinationCn' | 'countryOfDestination'
>;

/** Where the trade partner sits: an importer is shown with the origin of the goods first. */
export function getTendataLocation(record: TendataPlaces, role: string): string {
  const origin = [record.placeOfOriginCn, record.countryOfOrigin];
  const destination = [record.placeOfDestinationCn, record.countryOfDestination];
  const places = role === 'importer' ? [...origin, ...destination] : [...destination, ...origin];
  return places.map(place => place?.trim()).find(place => place) ?? '-';
}
