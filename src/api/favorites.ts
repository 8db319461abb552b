import {aNumber, aText, needed, orElse, recordOf, rowsOf} from '@/core/readers';
import {pageResult, resultOf, resultWithBody, type ClientResult, type PagedList} from './results';
import type {TokenHolder} from './send';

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

/** For code around the app. */
export function createGroup(body: object, auth?: TokenHolder): Promise<ClientResult> {
  return resultWithBody('创建分组失败', {method: 'POST', path: '/favorite/group', body, auth});
}

/** For code around the app. */
export function updateGroup(body: object, auth?: TokenHolder): Promise<ClientResult> {
  return resultWithBody('更新分组失败', {method: 'PATCH', path: '/favorite/group', body, auth});
}

export function deleteGroup(body: {id: number}, auth?: TokenHolder): Promise<ClientResult> {
  return resultOf('删除分组失败', {method: 'DELETE', path: '/favorite/group', body, auth});
}

export function getGroups(
  page = 1,
  pageSize = 20,
  auth?: TokenHolder,
): Promise<ClientResult<PagedList<FavoriteGroup>>> {
  const request = {path: '/favorite/group', query: {page, page_size: pageSize}, auth};
  return pageResult('获取分组列表失败', request, ({groups}: {groups?: unknown}) => rowsOf(readGroup, groups));
}

export function createMessageFavorites(
  body: {message_ids: number[]; name: string; chat_id: number},
  auth?: TokenHolder,
): Promise<ClientResult> {
  return resultWithBody('创建消息收藏失败', {method: 'POST', path: '/favorite/messages', body, auth});
}

export function createFileFavorites(
  body: {file_ids: number[]},
  auth?: TokenHolder,
): Promise<ClientResult<{items?: FileFavorite[]}>> {
  return resultWithBody('创建文件收藏失败', {method: 'POST', path: '/favorite/files', body, auth});
}

/** For code around the app. */
export function updateFileDisplayName(
  favoriteId: number,
  body: object,
  auth?: TokenHolder,
): Promise<ClientResult> {
  return resultWithBody('更新文件显示名称失败', {
    method: 'PATCH',
    path: `/favorite/files/${favoriteId}`,
    body,
    auth,
  });
}

export function deleteFileFavorite(favoriteId: number, auth?: TokenHolder): Promise<ClientResult> {
  return resultOf('删除文件收藏失败', {method: 'DELETE', path: `/favorite/files/${favoriteId}`, auth});
}

/** For code around the app. */
export function getFileFavorites(
  page = 1,
  pageSize = 20,
  auth?: TokenHolder,
): Promise<ClientResult<PagedList<FileFavorite>>> {
  const request = {path: '/favorite/files', query: {page, page_size: pageSize}, auth};
  return pageResult('获取文件收藏列表失败', request, ({items}: {items?: FileFavorite[]}) => items);
}
