import {useSharingContext} from '@/state/sharing/SharingContext';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';

/** Choosing messages for a share link, a picture or the favourites. A message comes with its partner. */
export function useSelection(pair: number[]) {
  const [id = NaN] = pair;
  const isChoosingFavorites = useNavigationContext(workspace => workspace.chatFavoriteMode);
  const isChoosingShared = useSharingContext(sharing => sharing.chatSharingMode);
  const isSelected = useNavigationContext(workspace => workspace.selectedMessages.includes(id));
  const workspaceStore = useWorkspaceStore();
  const isSelecting = isChoosingFavorites || isChoosingShared;
  return {
    isSelecting,
    isSelected,
    toggle() {
      // Who clicks while reading picks nothing.
      if (!isSelecting) return;
      workspaceStore
        .getState()
        .setSelectedMessages(selected =>
          selected.includes(id)
            ? selected.filter(other => !pair.includes(other))
            : [...new Set([...selected, ...pair])],
        );
    },
  };
}
