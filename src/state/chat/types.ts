import type {RefObject} from 'react';
import type {ClientResult} from '@/api/results';
import type {MessageListHandle} from '@/device/messageList/MessageList.types';

/** Number from the server; the new-chat placeholder is -1 or 0. Events and routes may carry it as text. */
export type ChatId = number | string;

/** Number from the server; a question that the server has not confirmed yet has a text of its own. */
export type MessageId = number | string;

/** "sharing": the read-only page of a share link, where nothing may need a session. */
export type ChatMode = 'normal' | 'sharing';

export type ChatMessageType = 'USER' | 'SYSTEM' | 'CANCELLED' | 'ERROR' | 'VIOLATION' | 'NOTIFICATION';

export type ChatFile = {
  /** Path in object storage, the bucket first: "chat-image/<user>/<chat>/<name>.jpg". */
  key: string;
  mime_type: string;
};

/** A company quoted into a question. */
export type ComposerQuote = {
  type: 'company_basic';
  id: number;
  display_name: string;
};

export type PointsDetail = {title: string; points: number};

export type InterruptOption = {
  label: string;
  value: string | number;
  /** Points that this choice costs. */
  credit?: number;
  tags?: Record<string, string | number>;
};

/** The user's answer to a question of the assistant. */
export type InterruptResumeValue = {
  type: 'selection' | 'text_input' | 'reject';
  value: string | number | null;
  approval_id: string | number | null;
  remember_today: boolean;
  resume_at: string;
};

/** A question that the assistant puts to the user in the middle of an answer. */
export type InterruptPayload = {
  message?: string;
  options?: InterruptOption[];
  allow_text_input?: boolean;
  allow_reject?: boolean;
  allow_remember_today?: boolean;
  remember_label?: string;
  approval_id?: string | number;
  approval_scope?: string;
  start_index?: number | string;
  /** Present once the question is answered. */
  resume_value?: InterruptResumeValue;
  /** The server has refused an answer to it. It keeps nobody from asking something else. */
  is_refused?: boolean;
};

export type ChatMessage = {
  id: MessageId;
  /** The owning chat; the chat store sets it on every list it keeps. */
  chat_id?: number;
  type: ChatMessageType;
  /** Markdown; for ERROR and VIOLATION the text to show. */
  message?: string;
  /** Markup of the working timeline. */
  status?: string;
  created_at?: string;
  /** Only on a question that the server has not confirmed yet. */
  waiting?: boolean;
  /** The same, where the chat was made for it. */
  isFirst?: boolean;
  /** On a question: the buyer whom the chat was about when it was asked. Set here, and kept on the device. */
  ali_inquirer_id?: string;
  /** It was asked although his newest messages could not be had. Set and kept likewise. */
  lacks_buyer_news?: boolean;
  /** The same for what was written before. */
  lacks_buyer_history?: boolean;
  files?: ChatFile[];
  quotes?: ComposerQuote[];
  /** The answer is still in its working phase, its text has not begun. */
  thinking?: boolean;
  thinking_seconds?: number;
  /** Nobody has told the end of this answer yet. Set here, and kept with the message on the device. */
  isGenerating?: boolean;
  tool_generating?: boolean;
  tool_text?: string;
  /** The answer asks to link the chat to an inquirer. */
  bind_needed?: boolean;
  report_generating?: boolean;
  report_preview_markdown?: string;
  report_markdown?: string;
  report_key?: string;
  report_name?: string;
  /** In arrival order; an entry can be null when the event carried no value. */
  interrupts?: (InterruptPayload | null)[];
  /** JSON texts, or the bare word "inquirer_reply"; read them with `parseMessageAction`. */
  actions?: string[];
  total_points?: number | string;
  points_details?: PointsDetail[];
  feedback_type?: 'LIKE' | 'DISLIKE';
};

/** A list of prospects that the assistant builds. */
export type ChatCard = {
  id: number;
  chat_id: number;
  chat_messages_id: number;
  user_id: string;
  title: string;
  type: string;
  discover_params: unknown;
  /** "已完成" marks a finished list. */
  status: string;
  created_at: string;
  updated_at: string;
};

/** A prospect company in short, as an answer carries it. */
export type CompanyBasicSummary = {
  id: number;
  user_id: string;
  display_name: string;
  title?: string;
  chat_id?: number;
  chat_message_id?: number;
  status?: string;
  created_at?: string;
  updated_at?: string;
};

export type TendataRole = 'importer' | 'exporter';

export type TendataRecord = {
  id: string;
  role: TendataRole;
  date: string | null;
  hsCode: string[] | null;
  goodsDesc: string[] | null;
  countryOfOrigin: string | null;
  countryOfDestination: string | null;
  placeOfOriginCn: string | null;
  placeOfDestinationCn: string | null;
  sumOfUsd: number | string | null;
};

/** `index` is the offset in the answer's text, in UTF-16 units; 99999 stands for "after the text". */
export type ReportAction = {
  type: 'report';
  index: number;
  key?: string;
  name?: string;
  status?: string;
  created_at?: string;
  updated_at?: string;
};
export type ChatCardAction = {type: 'chat_card'; index: number; card: ChatCard};
export type CompanyBasicAction = {type: 'company_basic'; index: number; companyBasic: CompanyBasicSummary};
/** The records are as stored; pass each through `normalizeTendataRecord`. */
export type TendataAction = {type: 'tendata'; index: number; record: unknown[]};
export type MessageAction = ReportAction | ChatCardAction | CompanyBasicAction | TendataAction;

/** What a caller asks of `startSSEStream`. */
export type ChatStreamRequest = {
  chatId: ChatId;
  /** Sent as "empty" when absent. */
  message?: string;
  accessToken: string;
  userId: string;
  /** Continues an answer that is under way instead of asking a new question. */
  isResume?: boolean;
  /** Id of the question that the chat shows while the server has not confirmed it. */
  waitingMessageId?: string | null;
  /** The chat was made for it. */
  isFirstQuestion?: boolean;
  /** What the app had written of it. */
  added?: AddedText;
  files?: ChatFile[];
  /** The answer to a question of the assistant, and the message that holds that question. */
  resume_value?: InterruptResumeValue | null;
  message_id?: MessageId | null;
  is_tendata_enabled?: boolean;
  is_hunter_enabled?: boolean;
  quotes?: ComposerQuote[] | null;
};

export type SSEStreamState = {
  /** Until the answer's end, also while its rest has to be fetched. */
  isGenerating: boolean;
  /** The message that is being written, as the server names it. */
  currentMid: MessageId | null;
  /** Nothing comes at present. What is missing is being fetched. */
  isInterrupted?: boolean;
};

/** A text that the app has put into a composer, and the companies that came with it. */
export type AddedText = {
  text: string;
  quotes: ComposerQuote[];
  /** It was pressed on a company. Beside another one, both would be paid for, and for the companies of both. */
  isRequest: boolean;
};

/** What is asked at once. */
export type Question = {text: string; quotes: ComposerQuote[]; files: ChatFile[]; added?: AddedText};

/** A request to open a chat with something prepared in its composer. */
export type ComposerIntent = {
  quotes: ComposerQuote[];
  /** They were ticked in a list, and take the place of those that were ticked before. */
  isSelection?: boolean;
  files?: ChatFile[];
  /** Absent, or the id of a placeholder: no particular chat. */
  targetConversationId?: ChatId | null;
  forceNewChat?: boolean;
  /** Told which chat has been found for it, before that opens. */
  onFound?: (chatId: ChatId) => void;
  presetChatInput?: string;
  /** It is a question of the user's own, which comes back. */
  isAskedAgain?: boolean;
  /** The text is sent instead, if the chat that it is meant for is there. */
  sendsPreset?: boolean;
};

export type ChatCacheStats = {
  memoryChats: number;
  memoryMessages: number;
  storageChatKeys: number;
  memoryBytes: number;
  storageBytes: number;
};

/** The connection of an answer stream. */
export type EventStream = {close: () => void};

export type ListUpdate<T> = T[] | ((current: T[]) => T[]);

/**
 * The chat store. Its functions stay the same for the whole run; message lists are not part of the
 * published value: read them with `getMessagesFromMemory` and follow them with `subscribe`.
 */
export type ChatContextValue = {
  /**
   * Memory first, then the device, then the server; a cached list is checked in the background. With the id of a
   * favourite it gives that one's messages, straight from the server.
   */
  getMessages: (
    chatId: ChatId,
    /** Outside callers still give it. */
    ignored?: boolean,
    groupId?: number | string | null,
  ) => Promise<ChatMessage[]>;
  /** For a chat that is about to be opened: brings into memory what the device holds, and asks the server for nothing. */
  readHeldMessages: (chatId: ChatId) => Promise<void>;
  /** Changes the list in memory and tells its listeners; `saveToStorage` keeps it. */
  setMessages: (chatId: ChatId, update: ListUpdate<ChatMessage>) => void;
  getMessagesFromMemory: (chatId: ChatId) => ChatMessage[];
  clearCache: (chatId: ChatId) => Promise<void>;
  clearAllCache: () => Promise<void>;
  saveToStorage: (chatId: ChatId) => void;
  /** The messages are gone at once; a refused deletion puts them back. */
  deleteMessages: (chatId: ChatId, ids: readonly string[]) => Promise<ClientResult>;
  getCacheStats: () => Promise<ChatCacheStats>;
  refreshMessagesFromServer: (chatId: ChatId) => Promise<ChatMessage[]>;
  /** Reads what stands before the held messages. Gives nothing where they are all. */
  loadOlderMessages: (chatId: ChatId) => Promise<void> | undefined;
  isStreamingActive: (chatId: ChatId) => boolean;
  setStreamingActive: (chatId: ChatId, isActive: boolean) => void;
  startSSEStream: (request: ChatStreamRequest) => void;
  stopSSEStream: (chatId: ChatId) => void;
  stopAllSSEStreams: () => void;
  setSSEAppSuspended: (isSuspended: boolean) => void;
  wasStreamSuspended: (chatId: ChatId) => boolean;
  clearSuspendedStream: (chatId: ChatId) => void;
  /** Asks the server to stop the answer; resolves to whether it did. Never fails. */
  stopChatGeneration: (chatId: ChatId) => Promise<boolean>;
  getSSEStreamState: (chatId: ChatId) => SSEStreamState;
  subscribeSSEState: (chatId: ChatId, listener: (state: SSEStreamState) => void) => () => void;
  getEventId: (chatId: ChatId) => string | undefined;
  setEventId: (chatId: ChatId, eventId: string) => void;
  getEventSource: (chatId: ChatId) => EventStream | undefined;
  setEventSource: (chatId: ChatId, stream: EventStream | null) => void;
  /** Calls the listener with the chat's whole new list after every change. */
  subscribe: (chatId: ChatId, listener: (messages: ChatMessage[]) => void) => () => void;
  inputFocused: boolean;
  setInputFocused: (isFocused: boolean) => void;
  reportPreviewVisable: boolean;
  setReportPreviewVisable: (isVisible: boolean) => void;
  reportPreviewMid: MessageId | null;
  setReportPreviewMid: (messageId: MessageId | null) => void;
  composerIntentVersion: number;
  enqueueComposerIntent: (intent: ComposerIntent) => void;
  /** Gives the requests in their order, one at a time. */
  consumePendingComposerIntent: () => ComposerIntent | undefined;
  /** A question for the selected chat, which its composer sends as soon as it is there. */
  waitingPrompt: string | undefined;
  setWaitingPrompt: (prompt: string | undefined) => void;
  clearComposerDraft: () => void;
  /** Gives the user back in the chat's composer what he had written elsewhere. */
  returnToComposer: (chatId: ChatId, content: {text: string}) => void;
};

export type MessageListRef = RefObject<Pick<MessageListHandle, 'scrollToNewest'> | null>;
