import {aNumber, aText, each, needed, orElse, recordOf, rowsOf} from '@/core/readers';
import {pageResult, resultOf, resultWithBody, type ClientResult, type PagedList} from './results';
import type {TokenHolder} from './send';
import {readTradeFile, type TendataCompanyFile} from './tradeFile';

/** A share link made of chosen messages of one chat. */
export interface SharingGroup {
  id: number;
  name: string;
  created_at: string;
  /** The hash makes the link's public address. */
  meta: {hash: string; chat_id: number};
}

/** A page of a shared conversation. The messages are the chat's own, so their type comes from there. */
interface SharedConversation<Message> {
  /** Absent when no link has this hash. */
  group?: SharingGroup;
  messages?: {data?: Message[]; has_more?: boolean};
}

export interface SharedFile {
  /** Markdown. */
  content: string;
  meta: {type: string; file_name?: string};
  /** Only when the type is "tendata". */
  tendata?: TendataCompanyFile;
}

interface NewMessageSharing {
  name: string;
  message_ids: number[];
  chat_id: number;
}

const readGroup = recordOf<SharingGroup>({
  id: needed(aNumber),
  ...each(orElse(aText, ''), 'name', 'created_at'),
  meta: orElse(recordOf({hash: orElse(aText, ''), chat_id: orElse(aNumber, 0)}), {hash: '', chat_id: 0}),
});

const readSharedFile = recordOf<SharedFile>({
  content: orElse(aText, ''),
  meta: orElse(recordOf<SharedFile['meta']>({type: orElse(aText, ''), file_name: aText}), {type: ''}),
  tendata: readTradeFile,
});

export const SHARED_FILE_FAILURE = 'Failed to get sharing file detail';

export function createMessageSharing(
  body: NewMessageSharing,
  auth?: TokenHolder,
): Promise<ClientResult<{group: SharingGroup}>> {
  return resultWithBody(
    'Failed to create sharing group',
    {method: 'POST', path: '/sharing/messages', body, auth},
    ({group}: {group: unknown}) => {
      const link = readGroup(group);
      return link && {group: link};
    },
  );
}

/** The user's own links. */
export function getSharingGroups(
  page = 1,
  pageSize = 20,
  auth?: TokenHolder,
): Promise<ClientResult<PagedList<SharingGroup>>> {
  const request = {path: '/sharing/batch', query: {page, page_size: pageSize}, auth};
  return pageResult('Failed to get sharing groups', request, ({groups}: {groups?: unknown}) =>
    rowsOf(readGroup, groups),
  );
}

/** What a visitor of a link reads; needs no account. */
export function getSharingByHash<Message>(
  hash: string,
  page = 1,
  pageSize = 20,
): Promise<ClientResult<SharedConversation<Message>>> {
  const query = {hash, page, page_size: pageSize};
  return resultWithBody(
    'Failed to get sharing detail',
    {path: '/sharing', query, isPublic: true},
    (body: SharedConversation<Message>) => ({...body, group: readGroup(body.group)}),
  );
}

/** A shared file by its key; needs no account. */
export async function getSharingFileByKey(fileKey: string): Promise<ClientResult<SharedFile>> {
  const segments = fileKey.split('/');
  // The key comes out of a link, and "." or ".." in it would reach elsewhere.
  if (segments.some(segment => segment === '.' || segment === '..')) {
    return {success: false, error: SHARED_FILE_FAILURE};
  }
  const path = `/sharing/file/${segments.map(segment => encodeURIComponent(segment)).join('/')}`;
  return resultWithBody(SHARED_FILE_FAILURE, {path, isPublic: true}, readSharedFile);
}

export function deleteSharingGroup(groupId: number, auth?: TokenHolder): Promise<ClientResult> {
  return resultOf('Failed to delete sharing group', {method: 'DELETE', path: `/sharing/${groupId}`, auth});
}
