import {useCallback} from 'react';
import {useSharingContext} from '@/sharing/SharingContext';
import {useNavigationContext} from '@/workspace/NavigationProvider';

/** Choosing messages for a share link, a picture or the favourites. A message comes with its partner. */
export function useSelection(pair: number[]) {
  const isChoosingFavorites = useNavigationContext(workspace => workspace.chatFavoriteMode);
  const isChoosingShared = useSharingContext(sharing => sharing.chatSharingMode);
  const isSelected = useNavigationContext(workspace => workspace.selectedMessages.includes(pair[0] ?? NaN));
  const setSelectedMessages = useNavigationContext(workspace => workspace.setSelectedMessages);

  const toggle = useCallback(
    () =>
      setSelectedMessages(selected =>
        selected.includes(pair[0] ?? NaN)
          ? selected.filter(id => !pair.includes(id))
          : [...new Set([...selected, ...pair])],
      ),
    [pair, setSelectedMessages],
  );
  return {isSelecting: isChoosingFavorites || isChoosingShared, isSelected, toggle};
}
