import {isPresent} from '@/core/readers';
import type {
  ChatCard,
  ChatMessage,
  CompanyBasicSummary,
  MessageAction,
  MessageId,
  TendataRecord,
} from '../types';
import {asNumber, asOptionalText} from './looseValues';
import {FINISHED_CARD_STATUS, parseActions, parseEntry, type Json, type WithActions} from './messageActions';
import {normalizeTendataRecord} from './streamedRecords';

// Each change of a message's actions gives a new list, or the same one when nothing changes.

/** A place behind any text. */
const AFTER_TEXT = 99999;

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

/**
 * A batch joins the table that it goes on with: one that has some of its records, or that ends at the same place of the
 * text. That table moves to the present end. Behind more text other records are another company's, with a table of their own.
 */
export function appendTendataRecords(
  message: Pick<ChatMessage, 'actions' | 'message'>,
  records: TendataRecord[],
): string[] {
  const actions = message.actions ?? [];
  const index = message.message?.length ?? 0;
  const asEntry = (record: TendataRecord[]) => JSON.stringify({index, type: 'tendata', record});
  const ids = new Set(records.map(({id}) => id));

  const tables = parseActions(actions).map(action =>
    action?.type === 'tendata'
      ? {index: action.index, held: action.record.map(normalizeTendataRecord).filter(isPresent)}
      : undefined,
  );
  const position = tables.findLastIndex(
    table => table && (table.index === index || table.held.some(({id}) => ids.has(id))),
  );
  const held = tables[position]?.held;
  if (!held) return [...actions, asEntry(records)];
  const heldIds = new Set(held.map(({id}) => id));
  const merged = [...held, ...records.filter(({id}) => !heldIds.has(id))];
  return actions.map((text, at) => (at === position ? asEntry(merged) : text));
}

const isUnnamedReport = (action: MessageAction | undefined) => action?.type === 'report' && !action.key;

/** A report has begun that has no file yet. */
export const hasOpenReport = ({actions}: WithActions): boolean => parseActions(actions).some(isUnnamedReport);

/** The answer carries a report from here on; its file is named when it is finished, and whatever follows is another. */
export function appendReportAction(message: Pick<ChatMessage, 'actions' | 'message'>): string[] {
  const actions = message.actions ?? [];
  if (hasOpenReport(message)) return actions;
  const index = message.message?.length ?? 0;
  return [...actions, JSON.stringify({index, type: 'report', key: '', name: ''})];
}

/** Names the file of the report that has been written. A second edition takes the place of the first. */
export function nameReportActions(actions: string[], key: string, name: string): string[] {
  const parsed = parseActions(actions);
  const isWritten = parsed.some(isUnnamedReport);
  return actions.flatMap((text, position) => {
    const action = parsed[position];
    const isSame = action?.type === 'report' && action.key === key;
    if (isWritten && isSame) return [];
    return isSame || isUnnamedReport(action) ? JSON.stringify({...parseEntry(text), key, name}) : text;
  });
}

export function findMessageIndexByMid(messages: ChatMessage[], mid: MessageId): number {
  const wanted = String(mid);
  return messages.findIndex(message => String(message.id) === wanted);
}
