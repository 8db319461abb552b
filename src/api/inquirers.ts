import {
  aFlag,
  aNumber,
  aRecord,
  aText,
  aTextOrNumber,
  each,
  isPresent,
  listOf,
  needed,
  oneOf,
  orElse,
  recordOf,
  rowsOf,
} from '@/core/readers';
import type {QueryParams} from '@/core/request/types';
import {bodyOfStatus, RequestError} from './results';
import {send, type ClientRequest} from './send';

/** The buyer behind one conversation of the seller's inbox. */
export interface Inquirer {
  id: number;
  ali_inquirer_id: string;
  owner_ali_id: string;
  inquirer_name: string;
  last_message?: {content: string};
  /** The stored messages reach back to the conversation's beginning. */
  fully_sync: boolean;
  company: string;
  country: string;
  email: string;
  registered_at: string;
  tags: string[];
  /** As the inbox page showed it; empty until it was read there. */
  activity_90_days: BuyerActivity;
}

const SUMMARY = [
  'productViews',
  'validInquiries',
  'validRfqs',
  'loginDays',
  'spamInquiries',
  'blacklisted',
] as const;
const TRANSACTIONS = ['totalTransactions', 'totalTransactionVolumeUsd', 'disputes'] as const;

type Figures<Names extends readonly string[]> = Partial<Record<Names[number], string | null>>;

export interface BuyerActivity extends Figures<['recentSearches', 'preferredIndustries']> {
  summary?: Figures<typeof SUMMARY>;
  latestProductInquiriesImages?: string[];
  totalTransactions?: Figures<typeof TRANSACTIONS>;
}

const CONTENT_TYPES = [
  'text',
  'image',
  'video',
  'file',
  'inquiry',
  'order',
  'catalog',
  'product',
  'recommend',
] as const;
export type InquiryContentType = (typeof CONTENT_TYPES)[number];

export interface InquirerMessage {
  id: number;
  inquirer_id: number;
  ali_message_id: string;
  type: 'BUYER' | 'SELLER';
  /** Milliseconds since the epoch. */
  timestamp: string | number;
  name?: string;
  content: string;
  content_type: InquiryContentType;
  url_list: string[];
  translated_content?: string;
  content_payload: object | null;
}

export interface InquirerDataItem {
  key: string;
  value?: unknown;
  ref: 'alibaba';
}

export interface InquirerUpsert {
  ali_inquirer_id: string;
  owner_ali_id: string;
  unread_count: number;
  last_message_content: string;
}

export type InquirerSessionRow = InquirerUpsert & {inquirer_name: string | null};

export interface InquiryMessageUpload {
  messages: Omit<InquirerMessage, 'id' | 'inquirer_id'>[];
  owner_ali_id: string;
  unread_count: number;
  last_message_content?: string;
  /** True when the upload holds the whole conversation. */
  fully_sync?: boolean;
  version?: number | null;
}

interface InquirerMessagePage {
  data?: InquirerMessage[];
  total?: number;
  page?: number;
  pageSize?: number;
}

/** The form of message uploads that this client writes. */
export const INQUIRY_MESSAGES_CLIENT_VERSION = 2;

const text = orElse(aText, '');
const texts = (value: unknown) => rowsOf(aText, value);

export const readContentType = orElse(oneOf(...CONTENT_TYPES), 'text');

/** A text "0" was counted by the page; the number stands for no figure. */
const aFigure = (value: unknown) => aText(value || undefined);

const readActivity = recordOf<BuyerActivity>({
  ...each(aFigure, 'recentSearches', 'preferredIndustries'),
  summary: recordOf<Figures<typeof SUMMARY>>(each(aFigure, ...SUMMARY)),
  latestProductInquiriesImages: listOf(aText),
  totalTransactions: recordOf<Figures<typeof TRANSACTIONS>>(each(aFigure, ...TRANSACTIONS)),
});

const readInquirer = recordOf<Inquirer>({
  id: needed(aNumber),
  ...each(
    text,
    'ali_inquirer_id',
    'owner_ali_id',
    'inquirer_name',
    'company',
    'country',
    'email',
    'registered_at',
  ),
  last_message: recordOf<{content: string}>({content: text}),
  fully_sync: orElse(aFlag, false),
  tags: texts,
  activity_90_days: orElse(readActivity, {}),
});

const readMessages = listOf(
  recordOf<InquirerMessage>({
    id: needed(aNumber),
    inquirer_id: orElse(aNumber, 0),
    ...each(text, 'ali_message_id', 'content'),
    type: orElse(oneOf('SELLER'), 'BUYER'),
    timestamp: orElse(aTextOrNumber, ''),
    ...each(aText, 'name', 'translated_content'),
    content_type: readContentType,
    url_list: texts,
    content_payload: orElse(aRecord, null),
  }),
);

type Wrapped<Data> = {data: Data};

async function dataOfStatus<Data>(
  request: ClientRequest,
  fallback: string,
  expected?: readonly number[],
): Promise<Data | undefined> {
  return (await bodyOfStatus(send<Wrapped<Data>>(request), fallback, expected))?.data;
}

/** `sentCount` includes the records that could not be read. */
export async function getInquirers(
  query?: QueryParams,
): Promise<{data: Inquirer[]; sentCount: number; total?: number}> {
  const body = await bodyOfStatus(
    send<{data?: unknown; total?: unknown}>({path: '/inquirers', query}),
    '获取询盘人列表失败',
  );
  const sentCount = Array.isArray(body?.data) ? body.data.length : 0;
  return {data: rowsOf(readInquirer, body?.data), sentCount, total: aNumber(body?.total)};
}

export async function getInquirer(inquirerId: number): Promise<Inquirer | undefined> {
  return readInquirer(await dataOfStatus({path: `/inquirers/${inquirerId}`}, '获取询盘人详情失败'));
}

export function createInquirer(request: InquirerUpsert): Promise<Inquirer | undefined> {
  return dataOfStatus({method: 'POST', path: '/inquirers', body: request}, '创建询盘人失败', [200, 201]);
}

/** A page of stored messages, the newest first. */
export async function getInquirerMessages(
  inquirerId: number,
  query: {page: number; pageSize: number},
): Promise<InquirerMessagePage> {
  const body = await bodyOfStatus(
    send<InquirerMessagePage>({path: `/inquirers/${inquirerId}/messages`, query}),
    '获取询盘人消息失败',
  );
  return {
    data: readMessages(body?.data),
    total: aNumber(body?.total),
    page: aNumber(body?.page),
    pageSize: aNumber(body?.pageSize),
  };
}

/** For code around the app. */
export function getInquirerData(inquirerId: number): Promise<unknown> {
  return dataOfStatus({path: `/inquirers/${inquirerId}/data`}, '获取询盘人数据失败');
}

/** For code around the app. */
export function createInquirerData(inquirerId: number, item: InquirerDataItem): Promise<unknown> {
  return dataOfStatus(
    {method: 'POST', path: `/inquirers/${inquirerId}/data`, body: item},
    '创建询盘人数据失败',
    [200, 201],
  );
}

export function createInquirerDataBatch(inquirerId: number, items: InquirerDataItem[]): Promise<unknown> {
  return dataOfStatus(
    {method: 'POST', path: `/inquirers/${inquirerId}/data/batch`, body: {items}},
    '批量创建询盘人数据失败',
  );
}

/** Uploads messages of one conversation; the backend keeps each message once. */
export function addInquiryMessagesByAliId(
  aliInquirerId: string,
  upload: InquiryMessageUpload,
): Promise<unknown> {
  return bodyOfStatus(
    send({
      method: 'POST',
      path: `/inquirers/ali/${encodeURIComponent(aliInquirerId)}/messages`,
      body: {...upload, version: upload.version ?? INQUIRY_MESSAGES_CLIENT_VERSION},
    }),
    '添加询盘人消息失败',
  );
}

export function batchUpsertInquirersFromSessions(sessions: InquirerSessionRow[]): Promise<unknown> {
  return dataOfStatus(
    {method: 'POST', path: '/inquirers/sessions/batch', body: {sessions}},
    '批量同步询盘人失败',
  );
}

/** The backend's id of a conversation's buyer, or null when the backend does not know the conversation. */
export async function resolveInquirerIdByAli(ids: {
  ali_inquirer_id: string;
  owner_ali_id: string;
}): Promise<number | null> {
  const reply = await send<Wrapped<{inquirer_id?: number | null}>>({
    path: `/inquirers/ali/${encodeURIComponent(ids.ali_inquirer_id)}`,
    query: {owner_ali_id: ids.owner_ali_id},
  });
  // The refusal carries an error text too, so the status has to be looked at first.
  if (reply.status === 404) return null;
  const inquirerId = reply.data?.data?.inquirer_id;
  if (reply.status === 200 && isPresent(inquirerId)) return inquirerId;
  throw new RequestError(reply.error || '解析询盘人ID失败', reply.status, reply.noAnswer);
}

/** For code around the app. */
export function updateInquirer(inquirerId: number, changes: Partial<Inquirer>): Promise<unknown> {
  return dataOfStatus({method: 'PUT', path: `/inquirers/${inquirerId}`, body: changes}, '更新询盘人失败');
}

/** For code around the app. */
export function clearInquirerSort(inquirerId: number | string): Promise<unknown> {
  const path = `/inquirers/${encodeURIComponent(inquirerId)}/clear-sort`;
  return dataOfStatus({method: 'POST', path, isJson: true}, '清理询盘人排序字段失败');
}
