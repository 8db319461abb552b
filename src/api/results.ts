import {FAILED_TEXT, failureText, NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import type {ApiResult} from '@/core/request/types';
import {send, type ClientRequest} from './send';

/** The result of a client function that never throws. */
export interface ClientResult<Data = unknown> {
  success: boolean;
  data?: Data;
  /** A text fit to be shown. Absent after an unexpected success status: callers bring their own. */
  error?: string;
  /** Nobody answered: what the app holds is as good as before. */
  noAnswer?: true;
  /** The backend knows no such record. */
  isMissing?: true;
}

/** One page of a list, with what it takes to ask for the next one. */
export interface PagedList<Row> {
  data: Row[];
  total: number;
  page: number;
  page_size: number;
}

/** A file fetched straight from the backend. */
export interface DownloadedFile {
  data: ArrayBuffer;
  contentType: string;
  filename?: string;
  status?: number;
}

/** What the list endpoints send beside their rows. */
export interface PageNumbers {
  total?: number;
  page?: number;
  page_size?: number;
}

/** A request under way, or what it came to. */
type Reply<Body> = ApiResult<Body> | Promise<ApiResult<Body>>;

/** For calls that hand the reply on as it came. */
const wholeBody = (body: unknown) => body as never;

/** A refused or unanswered request of a client function that throws. */
export class RequestError extends Error {
  override name = 'RequestError';

  constructor(
    message: string,
    readonly status: number,
    /** Nobody answered: what the app holds is as good as before. */
    readonly noAnswer = false,
  ) {
    super(message);
  }
}

/** Whether a request failed because the backend knows no such record. */
export const isMissing = (failure: unknown): boolean =>
  failure instanceof RequestError && failure.status === 404;

const failureOf = ({error, noAnswer, status}: ApiResult): ClientResult<never> => ({
  success: false,
  error,
  ...(noAnswer && {noAnswer}),
  ...(status === 404 && {isMissing: true}),
});

/** The reply's body, whatever the success status. Throws when the request failed. */
export async function bodyOrThrow<Body>(request: Reply<Body>): Promise<Body | undefined> {
  const {data, error, status, noAnswer} = await request;
  if (error) throw new RequestError(error, status, noAnswer);
  return data;
}

/** What stands under `data` in the reply's body. Throws when the request failed. */
export async function dataOrThrow<Data>(request: Reply<{data?: Data}>): Promise<Data | undefined> {
  return (await bodyOrThrow(request))?.data;
}

/** The reply's body, for the expected statuses alone. Throws for every other. */
export async function bodyOfStatus<Body>(
  request: Reply<Body>,
  fallback: string,
  expected: readonly number[] = [200],
): Promise<Body | undefined> {
  const {data, error, status, noAnswer} = await request;
  if (error || !expected.includes(status)) throw new RequestError(error || fallback, status, noAnswer);
  return data;
}

/** Succeeds with any success status; `read` copes with a reply without a body. */
export async function resultOf<Data, Body = unknown>(
  fallback: string,
  request: ClientRequest,
  read: (body: Body | null | undefined) => Data | undefined = wholeBody,
): Promise<ClientResult<Data>> {
  try {
    const result = await send<Body>(request);
    return result.error ? failureOf(result) : {success: true, data: read(result.data)};
  } catch (failure) {
    return {success: false, error: failureText(failure, fallback)};
  }
}

/** Succeeds with any success status that brings a body. */
export function resultWithBody<Data, Body = unknown>(
  fallback: string,
  request: ClientRequest,
  read: (body: Body) => Data | undefined = wholeBody,
): Promise<ClientResult<Data>> {
  return resultOf(fallback, request, (body: Body | null | undefined) => {
    if (!body) throw new Error(fallback);
    return read(body);
  });
}

/** A page of rows; what the reply leaves out is filled in from what was asked. */
export function pageResult<Row, Body>(
  fallback: string,
  request: ClientRequest & {query: {page: number; page_size: number}},
  rows: (body: Body) => Row[] | null | undefined,
): Promise<ClientResult<PagedList<Row>>> {
  return resultOf(fallback, request, (body: (Body & PageNumbers) | null | undefined) => ({
    data: (body && rows(body)) || [],
    total: body?.total || 0,
    page: body?.page || request.query.page,
    page_size: body?.page_size || request.query.page_size,
  }));
}

/** A reply that tells success by a `code` of its own. */
export interface CodedBody<Data = unknown> {
  code?: unknown;
  message?: unknown;
  data?: Data;
}

/** Succeeds only when the body says `code` 200; the body's `message` tells the reason otherwise. */
export function codeResult<Body extends CodedBody, Data>(
  fallback: string,
  request: ClientRequest,
  read: (body: Body) => Data | undefined,
): Promise<ClientResult<Data>> {
  return resultWithBody(fallback, request, (body: Body) => {
    if (body.code !== 200) {
      throw new Error(typeof body.message === 'string' ? body.message : fallback);
    }
    return read(body);
  });
}

interface ReplyRule<Body, Data> {
  /** 200 without it. Another success status gives the data, but no success. */
  expected?: readonly number[];
  /** Tells whether the reply is what it should be. Without it every reply is. */
  isValid?: (body: unknown) => boolean;
  read?: (body: Body) => Data | undefined;
}

/** Succeeds for the expected statuses alone, and only with a reply of the right shape. The log shows the name. */
export async function checkedResult<Data, Body = unknown>(
  name: string,
  request: ClientRequest,
  {expected = [200], isValid, read = wholeBody}: ReplyRule<Body, Data> = {},
): Promise<ClientResult<Data>> {
  try {
    const result = await send<Body>(request);
    if (result.error) return failureOf(result);
    if (isValid && !isValid(result.data)) return {success: false, error: FAILED_TEXT};
    return {success: expected.includes(result.status), data: read(result.data as Body)};
  } catch (failure) {
    console.error(`${name} error:`, failure);
    return {success: false, error: NETWORK_ERROR_TEXT};
  }
}

/** Reads a member of a reply that may be anything. */
export function member(value: unknown, name: string): unknown {
  return typeof value === 'object' && value !== null ? (value as Record<string, unknown>)[name] : undefined;
}
