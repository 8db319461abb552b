import {apiCall} from '@/core/request/apiCall';
import type {ApiResult, QueryParams} from '@/core/request/types';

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
  /** Sends no token at all. */
  isPublic?: boolean;
}

/** Sends one request to the main backend. Never throws. */
export function send<Body>(request: ClientRequest): Promise<ApiResult<Body>> {
  const {method = 'GET', path, query, body, token, isPublic} = request;
  const {isJson = body !== undefined} = request;
  const options = {
    method,
    ...(isJson && {headers: {'Content-Type': 'application/json'}}),
    ...(body !== undefined && {body: JSON.stringify(body)}),
  };
  return apiCall<Body>(path, options, query, 'web', false, token ?? undefined, isPublic);
}
