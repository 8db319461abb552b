import {asItCame, aText, each, isRecord, orElse, recordOf} from '@/core/readers';
import {oncePer} from '@/core/oncePer';
import type {
  ChatCard,
  ChatCardAction,
  ChatMessage,
  ChatMessageType,
  CompanyBasicAction,
  CompanyBasicSummary,
  MessageAction,
  MessageId,
  TendataAction,
} from '../types';
import {asNumber, asOptionalText, asText, withoutAbsent} from './looseValues';

export const FINISHED_CARD_STATUS = '已完成';

/** The one entry that is a word instead of JSON: the answer may be sent to the linked inquirer. */
export const INQUIRER_REPLY_ACTION = 'inquirer_reply';

export type Json = Record<string, unknown>;

export function parseEntry(text: string): Json | undefined {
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

type ActionType = MessageAction['type'];
type ActionOf<Type extends ActionType> = Extract<MessageAction, {type: Type}>;

/** How each kind of result is read from its entry; nothing where what it shows is missing. */
const READERS: {[Type in ActionType]: (entry: Json, index: number) => ActionOf<Type> | undefined} = {
  report: (entry, index) =>
    withoutAbsent({
      type: 'report',
      index,
      key: asOptionalText(entry.key),
      name: asOptionalText(entry.name),
      status: asOptionalText(entry.status),
      created_at: asOptionalText(entry.created_at),
      updated_at: asOptionalText(entry.updated_at),
    }),
  chat_card(entry, index) {
    const card = readChatCard(entry.card);
    return card && {type: 'chat_card', index, card};
  },
  company_basic(entry, index) {
    const companyBasic = readCompanyBasic(entry.company_basic);
    return companyBasic && {type: 'company_basic', index, companyBasic};
  },
  tendata: ({record}, index) => (Array.isArray(record) ? {type: 'tendata', index, record} : undefined),
};

const isActionType = (type: unknown): type is ActionType =>
  typeof type === 'string' && Object.hasOwn(READERS, type);

/** Reads one entry of a message's `actions`; nothing for "inquirer_reply" and anything unreadable. */
export function parseMessageAction(text: string): MessageAction | undefined {
  const entry = parseEntry(text);
  if (!entry) return undefined;
  const index = entry.index === null ? 0 : Number(entry.index);
  if (!Number.isFinite(index)) return undefined;
  return isActionType(entry.type) ? READERS[entry.type](entry, index) : undefined;
}

type ParsedActions = readonly (MessageAction | undefined)[];

// Lists of actions are never changed in place, so each is parsed once however often its message is drawn.
const parseList = oncePer((actions: readonly string[]) => actions.map(parseMessageAction));

export function parseActions(actions: readonly string[] | null | undefined): ParsedActions {
  return Array.isArray(actions) ? parseList(actions) : [];
}

export type WithActions = Pick<ChatMessage, 'actions'>;

/** The actions of one kind, each of what they show once. Those without a key stand for themselves. */
function extractOnce<Type extends ActionType>(
  message: WithActions,
  type: Type,
  keyOf: (action: ActionOf<Type>) => unknown,
): ActionOf<Type>[] {
  const seen = new Set<unknown>();
  return parseActions(message.actions).filter((action): action is ActionOf<Type> => {
    if (action?.type !== type) return false;
    const key = keyOf(action as ActionOf<Type>);
    if (key && seen.has(key)) return false;
    seen.add(key);
    return true;
  });
}

const extractReportActions = (message: WithActions) => extractOnce(message, 'report', ({key}) => key);

export const extractChatCardActions = (message: WithActions): ChatCardAction[] =>
  extractOnce(message, 'chat_card', ({card}) => asNumber(card.id)).filter(
    ({card}) => asNumber(card.id) !== undefined,
  );

export const extractCompanyBasicActionsFromMessage = (message: WithActions): CompanyBasicAction[] =>
  extractOnce(message, 'company_basic', ({companyBasic}) => companyBasic.id);

export function extractTendataActionsFromMessage(message: WithActions): TendataAction[] {
  return parseActions(message.actions)
    .filter((action): action is TendataAction => action?.type === 'tendata')
    .sort((a, b) => a.index - b.index);
}

/** Which results of each kind an answer shows. Where several stand at one place, the kinds keep this order. */
const SHOWN: Record<ActionType, (message: WithActions) => MessageAction[]> = {
  report: extractReportActions,
  chat_card: extractChatCardActions,
  company_basic: extractCompanyBasicActionsFromMessage,
  tendata: extractTendataActionsFromMessage,
};

export const extractShownActions = (message: WithActions): MessageAction[] =>
  // Most messages have brought nothing, and a long chat asks for each of them.
  message.actions?.length ? Object.values(SHOWN).flatMap(choose => choose(message)) : [];

export type CollectedChatCard = {
  messageId: MessageId;
  answerType: ChatMessageType;
  chatId: number | undefined;
  card: ChatCard;
};

/** The prospect lists of a chat, each once, in the order in which they first appear. */
export function collectChatCardActions(messages: ChatMessage[]): CollectedChatCard[] {
  const seen = new Set<unknown>();
  const collected: CollectedChatCard[] = [];
  for (const message of messages) {
    const {id: messageId, type: answerType, chat_id: chatId} = message;
    for (const {card} of extractChatCardActions(message)) {
      if (seen.has(card.id)) continue;
      seen.add(card.id);
      collected.push({messageId, answerType, chatId, card});
    }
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

/** For code around the app. */
export function getChatSessionSidebarBadgeCount(messages: ChatMessage[], extra = 0): number {
  return collectChatCardActions(messages).length + collectCompanyBasicActions(messages).length + extra;
}
