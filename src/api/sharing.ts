import {aNumber, aText, each, needed, orElse, recordOf, rowsOf} from '@/core/readers';
import {
  pageResult,
  resultOf,
  resultWithBody,
  wholeBody,
  type ClientResult,
  type PagedList,
  type PageNumbers,
  type TokenHolder,
} from './results';
import {send} from './send';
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
    () =>
      send<{group: SharingGroup}>({
        method: 'POST',
        path: '/sharing/messages',
        body,
        token: auth?.accessToken,
      }),
    ({group}) => {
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
  const query = {page, page_size: pageSize};
  return pageResult(
    'Failed to get sharing groups',
    () =>
      send<PageNumbers & {groups?: SharingGroup[]}>({
        path: '/sharing/batch',
        query,
        token: auth?.accessToken,
      }),
    query,
    body => rowsOf(readGroup, body.groups),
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
    () => send<SharedConversation<Message>>({path: '/sharing', query, isPublic: true}),
    body => ({...body, group: readGroup(body.group)}),
  );
}

/** The address of a shared file. Its key comes out of a link, and "." or ".." in it would reach elsewhere. */
function sharedFilePath(fileKey: string): string {
  const segments = fileKey.split('/');
  if (segments.some(segment => segment === '.' || segment === '..')) throw new Error(SHARED_FILE_FAILURE);
  return `/sharing/file/${segments.map(segment => encodeURIComponent(segment)).join('/')}`;
}

/** A shared file by its key; needs no account. */
export function getSharingFileByKey(fileKey: string): Promise<ClientResult<SharedFile>> {
  return resultWithBody(
    SHARED_FILE_FAILURE,
    async () => send<SharedFile>({path: sharedFilePath(fileKey), isPublic: true}),
    readSharedFile,
  );
}

export function deleteSharingGroup(groupId: number, auth?: TokenHolder): Promise<ClientResult> {
  const path = `/sharing/${groupId}`;
  return resultOf(
    'Failed to delete sharing group',
    () => send({method: 'DELETE', path, token: auth?.accessToken}),
    wholeBody,
  );
}
