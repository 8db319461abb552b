import {createMessageFavorites, deleteGroup, getGroups, type FavoriteGroup} from '@/api/favorites';
import {showToast} from '@/core/toast';
import {newChatPlaceholder} from './conversations';
import type {FavoriteMembers} from '../NavigationContext';
import {setterOf, type StoreAccess} from '../storeAccess';

const GROUPS_PER_PAGE = 100;

/** What a user who has just signed in finds. */
export const emptyFavorites = () => ({
  isFavoriteMode: false,
  chatFavoriteMode: false,
  selectedMessages: [],
  selectedGroupId: null,
  favoriteChatGroups: [],
});

const isChatGroup = ({meta}: FavoriteGroup) => Boolean(meta?.chat_id) && (!meta.type || meta.type === 'chat');

export function createFavoriteMembers(access: StoreAccess): FavoriteMembers {
  const {get, set, around} = access;
  return {
    ...emptyFavorites(),
    setIsFavoriteMode: setterOf(access, 'isFavoriteMode'),
    setChatFavoriteMode: setterOf(access, 'chatFavoriteMode'),
    setSelectedMessages: setterOf(access, 'selectedMessages'),
    setSelectedGroupId: setterOf(access, 'selectedGroupId'),
    setFavoriteChatGroups: setterOf(access, 'favoriteChatGroups'),

    async createMessageFavorite(chat_id, message_ids, name) {
      const {success, data, error} = await createMessageFavorites(
        {message_ids, name, chat_id},
        around().session,
      );
      if (success) showToast('收藏成功', 'success');
      else showToast(error || '收藏失败', 'error');
      return success ? data : null;
    },

    async handleDeleteGroup(id) {
      const {session} = around();
      if (!session) return;
      const {success, error} = await deleteGroup({id}, session);
      if (!success) {
        showToast(error || '取消收藏失败', 'error');
        return;
      }
      showToast('取消收藏成功', 'success');
      const {favoriteChatGroups, selectedGroupId} = get();
      set({
        favoriteChatGroups: favoriteChatGroups.filter(group => group.id !== id),
        selectedGroupId: selectedGroupId === id ? null : selectedGroupId,
      });
      // Its reader would otherwise be left with the whole chat that it was taken from.
      if (selectedGroupId === id) get().onConversationSelect(newChatPlaceholder());
    },
  };
}

export async function fetchFavoriteChatGroups(access: StoreAccess): Promise<void> {
  const {set, around, retries} = access;
  const {session} = around();
  if (!session) return;
  const groups: FavoriteGroup[] = [];
  for (let page = 1, pages = 1; page <= pages; page += 1) {
    const {success, data, noAnswer} = await getGroups(page, GROUPS_PER_PAGE, session);
    if (around().session?.accessToken !== session.accessToken) return;
    retries.note(`favourites, page ${page}`, noAnswer, () => fetchFavoriteChatGroups(access));
    if (noAnswer) return;
    if (!success || !data) break;
    groups.push(...data.data.filter(isChatGroup));
    pages = Math.ceil(data.total / GROUPS_PER_PAGE);
  }
  set({favoriteChatGroups: groups});
}
