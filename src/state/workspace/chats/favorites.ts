import {createMessageFavorites, deleteGroup, getGroups, type FavoriteGroup} from '@/api/favorites';
import {settled} from '@/api/settled';
import {refusalText} from '@/core/request/failureText';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import {getMessages} from '@/state/chat/chatStore';
import {pageOfResult} from '@/state/lists/listPages';
import {createListReader} from '@/state/lists/listReader';
import {newChatPlaceholder} from './conversations';
import type {FavoriteMembers} from '../NavigationContext';
import {questionOf, setterOf, type StoreAccess} from '../storeAccess';

const GROUPS_PER_PAGE = 100;

/** What a user who has just signed in finds. */
export const emptyFavorites = () => ({
  isFavoriteMode: false,
  chatFavoriteMode: false,
  selectedMessages: [],
  selectedGroupId: null,
  favoriteChatGroups: [],
  favoriteGroupsPhase: 'unread' as const,
});

/** Groups of files are none of the chats'. */
const isOfChat = ({meta}: FavoriteGroup) => Boolean(meta?.chat_id) && (!meta.type || meta.type === 'chat');

/** Looks for a favourite of just these messages; false when there is none. */
async function findFavorite(
  {chat_id, message_ids, name}: {chat_id: number; message_ids: number[]; name: string},
  session: AuthData | null,
): Promise<FavoriteGroup | false | undefined> {
  const {data} = await getGroups(1, GROUPS_PER_PAGE, session);
  for (const group of data?.data ?? []) {
    if (group.meta.chat_id !== chat_id || group.name !== name) continue;
    const messages = await getMessages(chat_id, undefined, group.id);
    const ids = new Set(messages.map(({id}) => id));
    if (ids.size === message_ids.length && message_ids.every(id => ids.has(id))) return group;
  }
  return data && false;
}

export function createFavoriteMembers(access: StoreAccess): FavoriteMembers {
  const {get, set, around} = access;

  const list = createListReader<FavoriteGroup>({
    failure: 'Failed to fetch favourites:',
    readPage: page => pageOfResult(getGroups(page, GROUPS_PER_PAGE, around().session), isOfChat),
    keyOf: ({id}) => id,
    retries: access.questions,
    question: () => questionOf(access),
    get: () => ({rows: get().favoriteChatGroups, phase: get().favoriteGroupsPhase}),
    set: ({rows: favoriteChatGroups, phase: favoriteGroupsPhase}) =>
      set({favoriteChatGroups, favoriteGroupsPhase}),
  });
  access.keepFresh('favorites', list.refresh);

  return {
    ...emptyFavorites(),
    refreshFavoriteGroups: () => list.load(),
    setIsFavoriteMode: setterOf(access, 'isFavoriteMode'),
    setChatFavoriteMode: setterOf(access, 'chatFavoriteMode'),
    setSelectedMessages: setterOf(access, 'selectedMessages'),
    setSelectedGroupId: setterOf(access, 'selectedGroupId'),
    setFavoriteChatGroups: next =>
      typeof next === 'function' ? list.change(next) : set({favoriteChatGroups: next}),

    async createMessageFavorite(chat_id, message_ids, name) {
      const {session} = around();
      const favorite = {message_ids, name, chat_id};
      const {success, data, error} = await settled<unknown>(createMessageFavorites(favorite, session), () =>
        findFavorite(favorite, session).catch(() => undefined),
      );
      if (success) showToast('收藏成功', 'success');
      else showToast(refusalText(error, '收藏失败'), 'error');
      return success ? data : null;
    },

    async handleDeleteGroup(id) {
      const {session} = around();
      if (!session) return;
      const isGone = await list.remove(id, async () => {
        const {success, error, isMissing} = await deleteGroup({id}, session);
        // Deleted elsewhere before: what the user wants is so.
        const isDone = success || isMissing === true;
        if (isDone) showToast('取消收藏成功', 'success');
        else showToast(refusalText(error, '取消收藏失败'), 'error');
        return isDone;
      });
      if (!isGone || get().selectedGroupId !== id) return;
      // Its reader would otherwise be left with the whole chat that it was taken from.
      set({selectedGroupId: null});
      get().onConversationSelect(newChatPlaceholder());
    },
  };
}
