import {rowsOf} from '@/core/readers';
import {withQuery} from '@/core/request/query';
import type {QueryParams} from '@/core/request/types';
import {fetchSpreadsheet} from './download';
import {readCompany, readTag} from './prospectRecords';
import {checkedResult, member, type ClientResult, type DownloadedFile, type PageNumbers} from './results';

export interface ProspectTag {
  id: number;
  name: string;
  /** A colour marks a tag of the system; the user's own have none. */
  color?: string | null;
  sort_order?: number | null;
  user_id?: string | null;
  is_deleted?: boolean;
}

export interface ProspectKeyContact {
  name?: string | null;
  title?: string | null;
  email?: string | null;
  linkedin?: string | null;
  email_status?: 'valid' | 'invalid' | 'unknown' | null;
  /** The address is masked until it is paid for. */
  email_locked?: boolean | null;
}

/** An assistant chat that worked on a company. */
export interface CompanyChatLink {
  chat_id?: number | null;
  chat?: {id: number; name?: string; created_at?: string} | null;
  files?: {id: number; key: string; meta?: {file_name?: string} | null}[] | null;
  /** The assistant's analysis: a record, or its JSON text. */
  additional_info?: unknown;
}

/** A company that the assistant found. Everything but the id may be missing. */
export interface ProspectCompany {
  id: number;
  user_id?: string | null;
  display_name?: string | null;
  /** Without a scheme. */
  domain?: string | null;
  /** "p1" is the closest match; an ungraded company has none. */
  priority?: string | null;
  /** Contains "import" or "export". */
  prospect_type?: string | null;
  industry?: string | null;
  employees?: string | null;
  location?: string | null;
  phone?: string | null;
  country_code?: string | null;
  email_addresses?: string[] | null;
  key_words?: string[] | null;
  is_read?: boolean | null;
  created_at?: string | null;
  facebook?: string | null;
  linkedin?: string | null;
  twitter?: string | null;
  instagram?: string | null;
  crunchbase?: string | null;
  whatsapp?: string | null;
  key_contact?: ProspectKeyContact[] | null;
  /** As stored; the trade-record card puts the entries in order. */
  trade_record?: unknown[] | null;
  tags?: ProspectTag[] | null;
  chat_card_id?: number | null;
  /** Every prospect list that holds the company. */
  chat_card_ids?: number[] | null;
  chats?: CompanyChatLink[] | null;
}

export interface ProspectFilters {
  chat_card_id?: number | null;
  sort_order?: string;
  /** A day as "2026-01-05". */
  date?: string;
  specific_user_id?: string;
}

export interface ProspectListQuery extends ProspectFilters {
  page: number;
  page_size: number;
}

type ProspectCompaniesPage = ClientResult<ProspectCompany[]> & PageNumbers;

type Wrapped<Data> = {data: Data};

const OPTIONAL_TEXT_FILTERS = ['sort_order', 'date', 'specific_user_id'] as const;
const MAX_PAGES = 10_000;

const payload = (body: unknown) => member(body, 'data');
const dataOf = <Data>(body: Wrapped<Data>) => body.data;
// Both follow a check of the id, which is all that these records need.
const companyOf = (body: Wrapped<unknown>) => readCompany(body.data)!;
const tagOf = (body: Wrapped<unknown>) => readTag(body.data)!;
const hasPayloadNumber = (name: string) => (body: unknown) => typeof member(payload(body), name) === 'number';
const isMarkedAsRead = (body: unknown) =>
  hasPayloadNumber('id')(body) && member(payload(body), 'is_read') === true;
const hasPayloadList = (body: unknown) => Array.isArray(payload(body));

export function buildProspectListQueryParams(query: ProspectListQuery): QueryParams {
  const params: QueryParams = {page: query.page, page_size: query.page_size};
  if (query.chat_card_id !== undefined && query.chat_card_id !== null) {
    params.chat_card_id = query.chat_card_id;
  }
  for (const name of OPTIONAL_TEXT_FILTERS) {
    const value = query[name];
    if (value) params[name] = value;
  }
  return params;
}

/** One page with its rows as they came: the unreadable ones count towards its length too. */
function requestCompanies(query: ProspectListQuery, token?: string) {
  return checkedResult<Wrapped<unknown[]> & PageNumbers>(
    'getProspectCompaniesPage',
    {path: '/prospect/companies', query: buildProspectListQueryParams(query), token},
    {isValid: hasPayloadList},
  );
}

export async function getProspectCompaniesPage(
  query: ProspectListQuery,
  token?: string,
): Promise<ProspectCompaniesPage> {
  const {data: body, ...result} = await requestCompanies(query, token);
  if (!body) return result;
  const {data, page, page_size, total} = body;
  return {...result, data: rowsOf(readCompany, data), page, page_size, total};
}

/** Every company that matches the filters. One failed page fails the whole. */
export async function fetchAllProspectCompanies(
  filters: ProspectFilters = {},
  pageSize = 50,
  token?: string,
): Promise<ClientResult<ProspectCompany[]>> {
  const companies: ProspectCompany[] = [];
  let rowsRead = 0;
  let total: number | undefined;
  for (let page = 1; page <= MAX_PAGES; page++) {
    const result = await requestCompanies({page, page_size: pageSize, ...filters}, token);
    if (!result.success || !result.data) {
      const {error = 'Failed to load companies', noAnswer} = result;
      return {success: false, error, ...(noAnswer && {noAnswer})};
    }
    const rows = result.data.data;
    if (typeof result.data.total === 'number') total = result.data.total;
    rowsRead += rows.length;
    for (const company of rowsOf(readCompany, rows)) companies.push(company);
    // A page may be shorter than asked for, so its length tells the end only where no total does.
    const isLast = total === undefined ? rows.length < pageSize : rowsRead >= total;
    if (isLast || rows.length === 0) return {success: true, data: companies};
  }
  console.error('fetchAllProspectCompanies: safety page limit exceeded');
  return {success: true, data: companies};
}

export function getProspectCompanyDetail(
  companyId: number,
  token?: string,
): Promise<ClientResult<ProspectCompany>> {
  return checkedResult(
    'getProspectCompanyDetail',
    {path: `/prospect/companies/${companyId}`, token},
    {isValid: hasPayloadNumber('id'), read: companyOf},
  );
}

export function getProspectTags(token?: string): Promise<ClientResult<ProspectTag[]>> {
  return checkedResult(
    'getProspectTags',
    {path: '/prospect/tags', token},
    {
      isValid: hasPayloadList,
      read: ({data}: Wrapped<unknown>) => rowsOf(readTag, data).filter(tag => !tag.is_deleted),
    },
  );
}

interface ProspectTagInput {
  name: string;
  sort_order: number;
}

export function createProspectTag(
  body: ProspectTagInput,
  token?: string,
): Promise<ClientResult<ProspectTag>> {
  return checkedResult(
    'createProspectTag',
    {method: 'POST', path: '/prospect/tags', body, token},
    {expected: [200, 201], isValid: hasPayloadNumber('id'), read: tagOf},
  );
}

export function updateProspectTag(
  tagId: number,
  body: ProspectTagInput,
  token?: string,
): Promise<ClientResult<ProspectTag>> {
  return checkedResult(
    'updateProspectTag',
    {method: 'PUT', path: `/prospect/tags/${tagId}`, body, token},
    {isValid: hasPayloadNumber('id'), read: tagOf},
  );
}

export function deleteProspectTag(tagId: number, token?: string): Promise<ClientResult<undefined>> {
  return checkedResult(
    'deleteProspectTag',
    {method: 'DELETE', path: `/prospect/tags/${tagId}`, token},
    {expected: [200, 204], read: () => undefined},
  );
}

/** Adds tags to many companies at once; what is bound already stays as it is. */
export function batchBindProspectCompanyTags(
  body: {company_basic_ids: number[]; company_tag_ids: number[]},
  token?: string,
): Promise<ClientResult<{created_count: number}>> {
  return checkedResult(
    'batchBindProspectCompanyTags',
    {method: 'POST', path: '/prospect/companies/batch/tags', body, token},
    {isValid: hasPayloadNumber('created_count'), read: dataOf<{created_count: number}>},
  );
}

/** Gives a company exactly these tags. */
export function replaceProspectCompanyTags(
  companyId: number,
  body: {company_tag_ids: number[]},
  token?: string,
): Promise<ClientResult<ProspectTag[]>> {
  return checkedResult(
    'replaceProspectCompanyTags',
    {method: 'PUT', path: `/prospect/companies/${companyId}/tags`, body, token},
    {
      isValid: reply => Array.isArray(member(payload(reply), 'tags')),
      read: ({data}: Wrapped<{tags: ProspectTag[]}>) => rowsOf(readTag, data.tags),
    },
  );
}

export function markProspectCompanyAsRead(
  companyId: number,
  token?: string,
): Promise<ClientResult<{id: number; is_read: true}>> {
  return checkedResult(
    'markProspectCompanyAsRead',
    {method: 'POST', path: `/prospect/companies/${companyId}/read`, token},
    {isValid: isMarkedAsRead, read: dataOf<{id: number; is_read: true}>},
  );
}

/** Pays for the addresses of a company's key contacts. */
export function unlockProspectCompanyContacts(
  companyId: number,
  token?: string,
): Promise<ClientResult<{id: number}>> {
  return checkedResult(
    'unlockProspectCompanyContacts',
    {method: 'POST', path: `/prospect/companies/${companyId}/unlock-contacts`, token},
    {isValid: hasPayloadNumber('id'), read: dataOf<{id: number}>},
  );
}

/** The chosen companies as a spreadsheet. */
export async function exportProspectCompanies(
  companyIds: number[],
  token?: string,
): Promise<ClientResult<DownloadedFile>> {
  if (companyIds.length === 0) return {success: false, error: '请选择需要导出的公司'};
  const path = withQuery('/prospect/companies/export', {company_basic_ids: companyIds});
  return fetchSpreadsheet('exportProspectCompanies', path, token);
}
