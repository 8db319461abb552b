import {aText, needed, recordOf} from '@/core/readers';
import type {QueryParams} from '@/core/request/types';
import {dataOrThrow} from './results';
import {send} from './send';

export type DocumentationKey = 'TERMS' | 'PRIVACY' | 'ALGO' | 'PAID_AGGREMENT' | 'COMPLAINT_GUIDELINES';

/** A legal or information text. */
export interface Documentation {
  /** Markdown. */
  content: string;
}

const readDocumentation = recordOf<Documentation>({content: needed(aText)});

/** The newest text of a key; nothing when there is none. */
export function getLatestDocumentationByKey(key: DocumentationKey): Promise<Documentation | undefined> {
  return dataOrThrow(send<{data?: unknown}>({path: '/documentation', query: {key}, isPublic: true})).then(
    readDocumentation,
  );
}

/** For code around the app. */
export function getDocumentationByKeyVersion(
  key: DocumentationKey,
  version: string | number,
): Promise<Documentation | undefined> {
  return dataOrThrow(send({path: '/documentation', query: {key, version}, isPublic: true}));
}

/** For code around the app. */
export function listDocumentations(query?: QueryParams): Promise<Documentation[] | undefined> {
  return dataOrThrow(send({path: '/documentation', query, isPublic: true}));
}

/** For code around the app. */
export function createDocumentation(body: object, token?: string): Promise<Documentation | undefined> {
  return dataOrThrow(send({method: 'POST', path: '/documentation', body, token}));
}

/** For code around the app. */
export function updateDocumentation(
  documentationId: number,
  body: object,
  token?: string,
): Promise<Documentation | undefined> {
  return dataOrThrow(send({method: 'PATCH', path: `/documentation/${documentationId}`, body, token}));
}
