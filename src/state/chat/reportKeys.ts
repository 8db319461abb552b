import {isSameId} from '@/core/ids';
import {objectKeyOf} from '@/core/request/objectPath';
import {parseActions} from './actions/messageActions';
import type {ChatMessage, MessageAction, MessageId} from './types';

const REPORT_BUCKET = 'files/';
const REPORT_FILE_PREFIX = 'report-key-';
const MESSAGE_REPORT_PREFIX = 'message-report-';

const afterPrefix = (text: string, prefix: string): string | null =>
  text.startsWith(prefix) && text.length > prefix.length ? text.slice(prefix.length) : null;

/** The path of a stored report in its bucket. Some keys arrive as a whole public address. */
export function normalizeReportFileKey(value: string | null | undefined): string {
  const text = String(value ?? '');
  const key = objectKeyOf(text);
  if (key === null) return text;
  return key.startsWith(REPORT_BUCKET) ? key.slice(REPORT_BUCKET.length) : key;
}

/** The stored file of the report that a message has begun last, or an empty text if it has none. */
export function getMessageReportStorageKey(
  message: Pick<ChatMessage, 'report_key' | 'report_generating' | 'actions'> | null | undefined,
  explicitKey?: string | null,
): string {
  const chosen = explicitKey?.trim();
  if (chosen) return chosen;
  if (!message || message.report_generating) return '';
  const reports = parseActions(message.actions).filter(action => action?.type === 'report');
  const last = reports.at(-1);
  // One that was stopped has no file, whatever the answer has written before.
  if (reports.length > 1 && !last?.key) return '';
  return String(message.report_key || last?.key || '');
}

/** The files of all reports that a message has written by now. */
export const reportFilesOf = (message: ChatMessage | undefined): string[] | undefined =>
  message && parseActions(message.actions).flatMap(action => (action?.type === 'report' && action.key) || []);

/** The file of the report that a message began when it had those before. It may have gone on to write others since. */
export function findBegunReport(message: ChatMessage | undefined, filesBefore: string[] | undefined) {
  const known = filesBefore?.map(normalizeReportFileKey);
  return known && reportFilesOf(message)?.find(key => !known.includes(normalizeReportFileKey(key)));
}

/** A message holds the text of the report that it has written last; any other of its reports is a file like all others. */
export function isOwnReport(message: ChatMessage | null | undefined, reportKey?: string): boolean {
  const askedKey = getMessageReportStorageKey(message, reportKey);
  return normalizeReportFileKey(getMessageReportStorageKey(message)) === normalizeReportFileKey(askedKey);
}

/** Who holds the newest text of a message's report: a later answer may have written its file anew. */
export function findReportWriter(
  messages: readonly ChatMessage[],
  messageId: MessageId | undefined,
  reportKey?: string,
): ChatMessage | undefined {
  const message = messages.findLast(({id}) => isSameId(id, messageId));
  const fileKey = normalizeReportFileKey(getMessageReportStorageKey(message, reportKey));
  const isOfFile = (action: MessageAction | undefined) =>
    action?.type === 'report' && normalizeReportFileKey(action.key) === fileKey;
  return (fileKey && messages.findLast(({actions}) => parseActions(actions).some(isOfFile))) || message;
}

/** Panel tabs are named after what they show, so that one report opens one tab. */
export function buildReportTabKey(fileKey: string | null | undefined, fallbackKey: string): string {
  const key = normalizeReportFileKey(fileKey);
  return key ? REPORT_FILE_PREFIX + key.replaceAll('/', '--') : fallbackKey;
}

export const parseReportKeyFromReportTabKey = (tabKey: string): string | null =>
  afterPrefix(tabKey, REPORT_FILE_PREFIX)?.replaceAll('--', '/') ?? null;

export const getMidFromMessageReportTabKey = (tabKey: string): string | null =>
  afterPrefix(tabKey, MESSAGE_REPORT_PREFIX);

/** For code around the app. */
export const isReportPreviewTabKey = (tabKey: string): boolean =>
  tabKey.startsWith(REPORT_FILE_PREFIX) || tabKey.startsWith(MESSAGE_REPORT_PREFIX);
