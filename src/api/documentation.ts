import type {ApiResult, QueryParams} from '@/core/request/types';
import {bodyOrThrow} from './results';
import {send} from './send';

export type DocumentationKey = 'TERMS' | 'PRIVACY' | 'ALGO' | 'PAID_AGGREMENT' | 'COMPLAINT_GUIDELINES';

/** A legal or information text. */
export interface Documentation {
  /** Markdown. */
  content: string;
}

type Wrapped<Data> = {data?: Data};

async function dataOf<Data>(request: Promise<ApiResult<Wrapped<Data>>>): Promise<Data | undefined> {
  return (await bodyOrThrow(request))?.data;
}

/** The newest text of a key; nothing when there is none. */
export function getLatestDocumentationByKey(key: DocumentationKey): Promise<Documentation | undefined> {
  return dataOf(send({path: '/documentation', query: {key}, isPublic: true}));
}

export function getDocumentationByKeyVersion(
  key: DocumentationKey,
  version: string | number,
): Promise<Documentation | undefined> {
  return dataOf(send({path: '/documentation', query: {key, version}, isPublic: true}));
}

export function listDocumentations(query?: QueryParams): Promise<Documentation[] | undefined> {
  return dataOf(send({path: '/documentation', query, isPublic: true}));
}

export function createDocumentation(body: object, token?: string): Promise<Documentation | undefined> {
  return dataOf(send({method: 'POST', path: '/documentation', body, token}));
}

export function updateDocumentation(
  documentationId: number,
  body: object,
  token?: string,
): Promise<Documentation | undefined> {
  return dataOf(send({method: 'PATCH', path: `/documentation/${documentationId}`, body, token}));
}
