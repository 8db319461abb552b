import {aNumber, aText, needed, orElse, recordOf, rowsOf} from '@/core/readers';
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
import {send, type ClientRequest} from './send';

/** A named collection of chat messages. */
export interface FavoriteGroup {
  id: number;
  name: string;
  /** Groups of chat messages have the type "chat" or none. */
  meta: {chat_id: number; type?: string};
}

/** The entry by which a file is a favourite; the file itself has another id. */
interface FileFavorite {
  id: number;
}

const readGroup = recordOf<FavoriteGroup>({
  id: needed(aNumber),
  name: orElse(aText, ''),
  meta: orElse(recordOf<FavoriteGroup['meta']>({chat_id: needed(aNumber), type: aText}), {chat_id: 0}),
});

function request<Body>(call: ClientRequest, auth: TokenHolder) {
  return () => send<Body>({...call, token: auth?.accessToken});
}

/** For code around the app. */
export function createGroup(body: object, auth?: TokenHolder): Promise<ClientResult> {
  const call = {method: 'POST', path: '/favorite/group', body} as const;
  return resultWithBody('创建分组失败', request(call, auth), wholeBody);
}

/** For code around the app. */
export function updateGroup(body: object, auth?: TokenHolder): Promise<ClientResult> {
  const call = {method: 'PATCH', path: '/favorite/group', body} as const;
  return resultWithBody('更新分组失败', request(call, auth), wholeBody);
}

export function deleteGroup(body: {id: number}, auth?: TokenHolder): Promise<ClientResult> {
  const call = {method: 'DELETE', path: '/favorite/group', body} as const;
  return resultOf('删除分组失败', request(call, auth), wholeBody);
}

export function getGroups(
  page = 1,
  pageSize = 20,
  auth?: TokenHolder,
): Promise<ClientResult<PagedList<FavoriteGroup>>> {
  const query = {page, page_size: pageSize};
  return pageResult(
    '获取分组列表失败',
    request<PageNumbers & {groups?: FavoriteGroup[]}>({path: '/favorite/group', query}, auth),
    query,
    body => rowsOf(readGroup, body.groups),
  );
}

export function createMessageFavorites(
  body: {message_ids: number[]; name: string; chat_id: number},
  auth?: TokenHolder,
): Promise<ClientResult> {
  const call = {method: 'POST', path: '/favorite/messages', body} as const;
  return resultWithBody('创建消息收藏失败', request(call, auth), wholeBody);
}

export function createFileFavorites(
  body: {file_ids: number[]},
  auth?: TokenHolder,
): Promise<ClientResult<{items?: FileFavorite[]}>> {
  const call = {method: 'POST', path: '/favorite/files', body} as const;
  return resultWithBody('创建文件收藏失败', request<{items?: FileFavorite[]}>(call, auth), wholeBody);
}

/** For code around the app. */
export function updateFileDisplayName(
  favoriteId: number,
  body: object,
  auth?: TokenHolder,
): Promise<ClientResult> {
  const call = {method: 'PATCH', path: `/favorite/files/${favoriteId}`, body} as const;
  return resultWithBody('更新文件显示名称失败', request(call, auth), wholeBody);
}

export function deleteFileFavorite(favoriteId: number, auth?: TokenHolder): Promise<ClientResult> {
  const call = {method: 'DELETE', path: `/favorite/files/${favoriteId}`} as const;
  return resultOf('删除文件收藏失败', request(call, auth), wholeBody);
}

/** For code around the app. */
export function getFileFavorites(
  page = 1,
  pageSize = 20,
  auth?: TokenHolder,
): Promise<ClientResult<PagedList<FileFavorite>>> {
  const query = {page, page_size: pageSize};
  return pageResult(
    '获取文件收藏列表失败',
    request<PageNumbers & {items?: FileFavorite[]}>({path: '/favorite/files', query}, auth),
    query,
    body => body.items,
  );
}
