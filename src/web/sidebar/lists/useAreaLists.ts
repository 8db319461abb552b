import {useCallback, useMemo} from 'react';
import type {FavoriteGroup} from '@/api/favorites';
import {filterChats, newestFirst} from '@/chat/list/useShownChats';
import {isSameId} from '@/core/ids';
import {matchesFile} from '@/files/list/useShownFiles';
import {useInquirerSearch} from '@/inquiries/list/useInquirerSearch';
import {useShown} from '@/state/freshness/useShown';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {useRowsInView} from '@/state/workspace/rowsInView';
import type {Conversation, FileItem} from '@/state/workspace/types';
import type {AreaId} from '../../areas';

export interface AreaList<Row> {
  /** The rows to show, in their order. */
  filteredItems: readonly Row[];
  currentPageData: {
    items: readonly Row[];
    selectedItem: Row | null;
    onItemSelect(row: Row): void;
    loading: boolean;
  };
}

const lastChangeOf = (chat: Conversation) =>
  chat.last_message_created_at || chat.updated_at || chat.created_at;

export function useChatList(searchText: string): AreaList<Conversation> {
  const items = useNavigationContext(workspace => workspace.conversations);
  const selectedItem = useNavigationContext(workspace => workspace.selectedConversation);
  const onItemSelect = useNavigationContext(workspace => workspace.onConversationSelect);
  const loading = useNavigationContext(workspace => workspace.conversationLoading);
  const viewed = useRowsInView(items);
  // Sorted first, so that a key in the search field only filters.
  const ordered = useMemo(() => newestFirst(viewed, lastChangeOf), [viewed]);
  const filteredItems = useMemo(() => filterChats(ordered, searchText), [ordered, searchText]);
  return {filteredItems, currentPageData: {items, selectedItem, onItemSelect, loading}};
}

export function useFileList(searchText: string): AreaList<FileItem> {
  const items = useNavigationContext(workspace => workspace.files);
  const selectedItem = useNavigationContext(workspace => workspace.selectedFile);
  const onItemSelect = useNavigationContext(workspace => workspace.onFileSelect);
  const loading = useNavigationContext(workspace => workspace.fileLoading);
  const onlyFavorites = useNavigationContext(workspace => workspace.isFavoriteMode);
  const viewed = useRowsInView(items);
  const filteredItems = useMemo(
    () =>
      viewed.filter(
        file => (!onlyFavorites || file.favorite_item_id) && (!searchText || matchesFile(file, searchText)),
      ),
    [viewed, onlyFavorites, searchText],
  );
  return {filteredItems, currentPageData: {items, selectedItem, onItemSelect, loading}};
}

export function useInquirerList(
  searchText: string,
): AreaList<InquirerListItem> & {searchText: string; isSearching: boolean} {
  const items = useNavigationContext(workspace => workspace.aliInquirers);
  const selectedItem = useNavigationContext(workspace => workspace.selectedAliInquirer);
  const onItemSelect = useNavigationContext(workspace => workspace.onAliInquirerSelect);
  const loading = useNavigationContext(workspace => workspace.aliInquirerLoading);
  const {rows, isSearching} = useInquirerSearch(searchText);
  const currentPageData = {items, selectedItem, onItemSelect, loading};
  return {filteredItems: rows, currentPageData, searchText, isSearching};
}

/** The groups are the user's own and carry no times, so neither the viewed member nor an order applies. */
function useGroupList(): AreaList<FavoriteGroup> {
  useShown('favorites');
  const items = useNavigationContext(workspace => workspace.favoriteChatGroups);
  const selectedId = useNavigationContext(workspace => workspace.selectedGroupId);
  const setSelectedGroupId = useNavigationContext(workspace => workspace.setSelectedGroupId);
  const store = useWorkspaceStore();
  const onItemSelect = useCallback(
    ({id, name, meta}: FavoriteGroup) => {
      setSelectedGroupId(id);
      // A favourite outlives its chat, and the list may not have read that far.
      const chatId = Number(meta.chat_id);
      const {conversations, onConversationSelect} = store.getState();
      onConversationSelect(conversations.find(chat => isSameId(chat.id, chatId)) ?? {id: chatId, name});
    },
    [setSelectedGroupId, store],
  );
  const selectedItem = items.find(({id}) => id === selectedId) ?? null;
  return {filteredItems: items, currentPageData: {items, selectedItem, onItemSelect, loading: false}};
}

export type Favorite = FavoriteGroup | FileItem;

/** Unsearched: there is no field for it. */
export function useFavoriteList(area: AreaId): AreaList<Favorite> {
  const groups = useGroupList();
  const files = useFileList('');
  return area === 'file' ? files : groups;
}
