import {apiCall} from '@/core/request/apiCall';
import {withQuery} from '@/core/request/query';
import type {ApiResult, QueryParams} from '@/core/request/types';

/** Whoever holds a token to send; without one the stored session's token serves. */
export type TokenHolder = {accessToken?: string | null} | null | undefined;

export interface ClientRequest {
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  path: string;
  query?: QueryParams;
  /** Sent as JSON. */
  body?: unknown;
  /** Declares JSON also without a body, as some resources expect. */
  isJson?: boolean;
  /** Sent in place of the stored token; a refusal then leaves the stored session alone. */
  token?: string | null;
  /** Whose token is sent in its place. */
  auth?: TokenHolder;
  /** Sends no token at all. */
  isPublic?: boolean;
}

/** Public answers that are on their way before anybody asks, by what is asked for. */
const ahead = new Map<string, Promise<ApiResult<unknown>>>();
let isAhead = false;

/**
 * Asks now for what a page will read whose own script is still to come. The page asks as ever, and whatever has come
 * of this is its answer, once.
 */
export function readAhead(read: () => unknown): void {
  isAhead = true;
  read();
  isAhead = false;
}

/** Sends one request to the main backend. Never throws. */
export function send<Body>(request: ClientRequest): Promise<ApiResult<Body>> {
  if (!request.isPublic || request.method) return sendNow(request);
  const name = withQuery(request.path, request.query);
  const early = ahead.get(name);
  ahead.delete(name);
  if (early) return early as Promise<ApiResult<Body>>;
  const answer = sendNow<Body>(request);
  if (isAhead) ahead.set(name, answer);
  return answer;
}

function sendNow<Body>(request: ClientRequest): Promise<ApiResult<Body>> {
  const {method = 'GET', path, query, body, auth, token = auth?.accessToken, isPublic} = request;
  const {isJson = body !== undefined} = request;
  const options = {
    method,
    ...(isJson && {headers: {'Content-Type': 'application/json'}}),
    ...(body !== undefined && {body: JSON.stringify(body)}),
  };
  return apiCall<Body>(path, options, query, 'web', false, token ?? undefined, isPublic);
}
