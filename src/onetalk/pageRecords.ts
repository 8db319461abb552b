/** The page is somebody else's. What it sends is put into shape here, before anything else sees it. */
import {readContentType} from '@/api/inquirers';
import {
  aFlag,
  aNumber,
  aRecord,
  asItCame,
  aText,
  aTextOrNumber,
  each,
  isRecord,
  listOf,
  needed,
  oneOf,
  orElse,
  recordOf,
  rowsOf,
  type Reader,
} from '@/core/readers';
import type {
  ConsoleLogMessage,
  ConversationMessage,
  CustomerActivity,
  CustomerCardInfo,
  ErrorRecord,
  DocumentMessage,
  ListMessage,
  LoginStatusMessage,
  PageMessage,
  ProgressMessage,
  ResultMessage,
  SessionDetail,
  SessionMessage,
  SessionMeta,
  SessionTag,
  ShownMessage,
} from './protocol';

const text = orElse(aText, '');
const textOrNull = orElse(aText, null);
const count = orElse(aNumber, 0);
const filledText: Reader<string> = value => aText(value) || undefined;
const rows =
  <Row>(read: Reader<Row>) =>
  (value: unknown) =>
    rowsOf(read, value);

const readTag = recordOf<SessionTag>({text: needed(filledText), backgroundColor: text});

export const readSessions = rows(
  recordOf<SessionMeta>({
    cid: textOrNull,
    ...each(text, 'id', 'name', 'lastMsgId', 'ownerAliId', 'lastMessageContent'),
    ...each(text, 'modifyTime', 'contactTime', 'countryStyle', 'levelTagIcon'),
    unreadCount: count,
    tagList: rows(readTag),
    messages: () => [],
  }),
);

const readMessage = recordOf<SessionMessage>({
  role: needed(oneOf('BUYER', 'SELLER')),
  contentType: readContentType,
  ...each(text, 'content', 'messageId', 'cid', 'id', 'name'),
  time: orElse(aTextOrNumber, ''),
  urls: listOf(aText),
  contentPayload: aRecord,
  translatedContent: aText,
});

export const readShown = listOf(
  recordOf<ShownMessage>({messageId: orElse(aText, ''), role: needed(oneOf('BUYER', 'SELLER'))}),
);

const readCard = recordOf<CustomerCardInfo>({
  ...each(textOrNull, 'companyName', 'email', 'countryName', 'registrationTime'),
  buyerTags: rows(aText),
});

export const readSessionDetail = recordOf<SessionDetail>({
  ...each(text, 'id', 'cid', 'modifyTime', 'lastMsgId', 'name', 'ownerAliId', 'lastMessageContent'),
  ...each(aText, 'contactTime', 'countryStyle', 'levelTagIcon'),
  tagList: listOf(readTag),
  unreadCount: count,
  messages: rows(readMessage),
  shown: readShown,
  isComing: aFlag,
  hasReachedTop: aFlag,
  customerCardInfo: readCard,
  // Only handed on to the backend, and read when it comes back from there.
  customerActivity: aRecord<CustomerActivity>,
});

const MESSAGE_READERS: Reader<PageMessage>[] = [
  recordOf<ConsoleLogMessage>({
    type: needed(oneOf('CONSOLE_LOG')),
    level: needed(oneOf('log', 'error', 'warn', 'info', 'debug')),
    ...each(text, 'message', 'stack', 'timestamp'),
  }),
  recordOf<ResultMessage>({
    type: needed(oneOf('RESULT')),
    id: needed(filledText),
    ok: ok => ok === true,
    result: asItCame,
    error: recordOf<ErrorRecord>({
      code: orElse(aTextOrNumber, 'UNKNOWN'),
      message: orElse(aText, 'Unknown error'),
    }),
  }),
  recordOf<LoginStatusMessage>({
    type: needed(oneOf('LOGIN_STATUS')),
    isLoggedIn: Boolean,
    ...each(aText, 'aliId', 'name'),
  }),
  recordOf<ProgressMessage>({type: needed(oneOf('PROGRESS')), id: needed(filledText)}),
  recordOf<DocumentMessage>({type: needed(oneOf('DOCUMENT'))}),
  recordOf<ListMessage>({
    type: needed(oneOf('EVENT')),
    name: needed(oneOf('SESSION_LIST_CHANGED')),
    data: needed(
      recordOf({
        sessions: needed(value => (Array.isArray(value) ? readSessions(value) : undefined)),
        hasGrown: aFlag,
      }),
    ),
  }),
  recordOf<ConversationMessage>({
    type: needed(oneOf('EVENT')),
    name: needed(oneOf('CONVERSATION_CHANGED')),
    data: needed(recordOf({session: needed(readSessionDetail)})),
  }),
];

/** The page writes to its console all day. A line that is not of our scripts is not worth its parsing. */
const isPagesOwnLine = (json: string) =>
  json.startsWith('{"type":"CONSOLE_LOG"') && !json.includes('"message":"[OneTalk]');

/** Gives nothing for a message that the app has no use for. Throws when the text is no JSON. */
export function parsePageMessage(json: string): PageMessage | undefined {
  if (isPagesOwnLine(json)) return undefined;
  const value: unknown = JSON.parse(json);
  if (!isRecord(value) || value['__type'] === 'log') return undefined;
  for (const read of MESSAGE_READERS) {
    const message = read(value);
    if (message) return message;
  }
  return undefined;
}
