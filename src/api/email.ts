import {
  aFlag,
  aNumber,
  aText,
  aTextOrNumber,
  each,
  isPresent,
  listOf,
  needed,
  orElse,
  recordOf,
  rowsOf,
  type Reader,
} from '@/core/readers';
import {errorTextOf} from '@/core/request/failureText';
import {withQuery} from '@/core/request/query';
import type {ApiResult, QueryParams} from '@/core/request/types';
import {fetchFile} from './download';
import {bodyOfStatus, bodyOrThrow, dataOrThrow, member, RequestError, type DownloadedFile} from './results';
import {send} from './send';

export interface EmailAccount {
  id: number;
  email: string;
}

export interface MailboxProvider {
  id: number;
  name: string;
}

export interface EmailFolder {
  /** In IMAP's own coding; sent back as it came. */
  name: string;
  selectable: boolean;
}

export interface EmailAttachment {
  filename?: string;
  content_type?: string;
  size?: number;
}

export interface EmailMessage {
  id: number;
  uid: number | string;
  from: string;
  from_email: string;
  from_avatar?: {color?: string};
  subject: string;
  preview: string;
  date: string;
  internaldate: string;
  is_seen?: boolean;
}

export interface EmailMessageDetail extends Pick<EmailMessage, 'from' | 'subject' | 'internaldate'> {
  body_html?: string;
  body_text?: string;
  attachments: EmailAttachment[];
}

export interface NewEmailAccount {
  email_provider_id: number;
  email: string;
  imap_username: string;
  /** The mailbox's authorisation code: it goes into this body and nowhere else. */
  imap_secret: string;
}

interface EmailMessagesQuery {
  account_id: number;
  folder: string;
  offset: number;
  limit: number;
  flags?: boolean;
}

type Wrapped<Data> = {data?: Data};

const someText = orElse(aText, '');
const readAccount = recordOf<EmailAccount>({id: needed(aNumber), email: someText});
const readProvider = recordOf<MailboxProvider>({id: needed(aNumber), name: someText});
const readFolder = recordOf<EmailFolder>({name: needed(aText), selectable: orElse(aFlag, false)});
const readMessage = recordOf<EmailMessage>({
  id: needed(aNumber),
  uid: needed(aTextOrNumber),
  ...each(someText, 'from', 'from_email', 'subject', 'preview', 'date', 'internaldate'),
  from_avatar: recordOf<{color?: string}>({color: aText}),
  is_seen: aFlag,
});
const readAttachment = recordOf<EmailAttachment>({filename: aText, content_type: aText, size: aNumber});
const readDetail = recordOf<EmailMessageDetail>({
  ...each(someText, 'from', 'subject', 'internaldate'),
  ...each(aText, 'body_html', 'body_text'),
  // An attachment is fetched by its position, so one that cannot be read keeps its place.
  attachments: value => rowsOf(orElse(readAttachment, {}), value),
});

/** The reply's body. The mail server's refusal comes inside a reply that is a success by its status. */
async function mailReply<Body>(request: Promise<ApiResult<Body>>): Promise<Body | undefined> {
  const reply = await request;
  const body = await bodyOrThrow(reply);
  const error = member(body, 'error');
  // A timeout, for one, has no words.
  const isWordless = error === '' && Object.keys(body as object).length === 1;
  if (error || isWordless) throw new RequestError(errorTextOf(body), reply.status);
  return body;
}

async function listed<Row>(read: Reader<Row>, request: Promise<ApiResult<Wrapped<unknown>>>): Promise<Row[]> {
  return rowsOf(read, (await mailReply(request))?.data);
}

export function listEmailAccounts(query?: QueryParams, token?: string): Promise<EmailAccount[]> {
  return listed(readAccount, send({path: '/email-account', query, token}));
}

export async function createEmailAccount(
  request: NewEmailAccount,
  token?: string,
): Promise<EmailAccount | undefined> {
  const reply = await send<Wrapped<EmailAccount> & {error?: string}>({
    method: 'POST',
    path: '/email-account',
    body: request,
    token,
  });
  const refusal = member(reply.data, 'error');
  const fallback = typeof refusal === 'string' && refusal ? refusal : 'Failed to create email account';
  return readAccount((await bodyOfStatus(reply, fallback, [200, 201]))?.data);
}

/** For code around the app. */
export function updateEmailAccount(
  accountId: number,
  changes: Partial<NewEmailAccount>,
  token?: string,
): Promise<EmailAccount | undefined> {
  return dataOrThrow(send({method: 'PATCH', path: `/email-account/${accountId}`, body: changes, token}));
}

export async function deleteEmailAccount(accountId: number, token?: string): Promise<void> {
  await bodyOrThrow(send({method: 'DELETE', path: `/email-account/${accountId}`, token}));
}

export function listEmailProviders(query?: QueryParams, token?: string): Promise<MailboxProvider[]> {
  return listed(readProvider, send({path: '/email-provider', query, token}));
}

/** For code around the app. */
export function createEmailProvider(record: object, token?: string): Promise<MailboxProvider | undefined> {
  return dataOrThrow(send({method: 'POST', path: '/email-provider', body: record, token}));
}

/** For code around the app. */
export function updateEmailProvider(
  providerId: number,
  changes: object,
  token?: string,
): Promise<MailboxProvider | undefined> {
  return dataOrThrow(send({method: 'PATCH', path: `/email-provider/${providerId}`, body: changes, token}));
}

/** For code around the app. */
export async function deleteEmailProvider(providerId: number, token?: string): Promise<void> {
  await bodyOrThrow(send({method: 'DELETE', path: `/email-provider/${providerId}`, token}));
}

export function listEmailFolders(
  accountId: number,
  query?: QueryParams,
  token?: string,
): Promise<EmailFolder[]> {
  return listed(readFolder, send({path: `/email/${accountId}/folders`, query, token}));
}

/** A stretch of a folder's messages, the newest first. `sentCount` includes those that could not be read. */
export async function getEmailMessagesNew(
  query: EmailMessagesQuery,
  token?: string,
): Promise<(Wrapped<EmailMessage[]> & {sentCount: number}) | undefined> {
  const body = await mailReply(
    send<Wrapped<EmailMessage[]>>({path: '/email/messages', query: {...query}, token}),
  );
  return (
    body && {
      ...body,
      data: listOf(readMessage)(body.data),
      sentCount: Array.isArray(body.data) ? body.data.length : 0,
    }
  );
}

export async function getEmailMessageDetailNew(
  messageId: number,
  query?: {include_body?: boolean},
  token?: string,
): Promise<EmailMessageDetail | undefined> {
  const request = send<Wrapped<unknown>>({path: `/email/messages/${messageId}`, query, token});
  return readDetail((await mailReply(request))?.data);
}

function postToMessage(messageId: number, action: string, token?: string): Promise<unknown> {
  return mailReply(
    send({method: 'POST', path: `/email/messages/${messageId}/${action}`, isJson: true, token}),
  );
}

export const markEmailAsRead = (messageId: number, token?: string) => postToMessage(messageId, 'read', token);

/** For code around the app. */
export const markEmailAsUnread = (messageId: number, token?: string) =>
  postToMessage(messageId, 'unread', token);

/** For code around the app. */
export const deleteEmailMessageNew = (messageId: number, token?: string) =>
  postToMessage(messageId, 'delete', token);

type AttachmentQuery = Record<string, string | number | boolean | null | undefined>;

async function downloadAttachment(
  path: string,
  query: AttachmentQuery,
  token?: string,
): Promise<DownloadedFile> {
  const given = Object.entries(query).flatMap(([name, value]) => (isPresent(value) ? [[name, value]] : []));
  return fetchFile(withQuery(path, Object.fromEntries(given)), 'application/octet-stream', token);
}

/** The attachment at a position of the message's list, whatever the status: outside 2xx it is no file. */
export function downloadEmailAttachmentNew(
  messageId: number,
  attachmentIndex: number,
  query: AttachmentQuery = {},
  token?: string,
): Promise<DownloadedFile> {
  return downloadAttachment(`/email/messages/${messageId}/attachment/${attachmentIndex}`, query, token);
}

/** For code around the app. */
export function downloadEmailAttachment(
  accountId: number,
  messageUid: string | number,
  attachmentId: string | number,
  query: AttachmentQuery = {},
  token?: string,
): Promise<DownloadedFile> {
  const message = `/email/${accountId}/message/${encodeURIComponent(messageUid)}`;
  return downloadAttachment(`${message}/attachment/${attachmentId}`, query, token);
}
