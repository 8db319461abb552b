import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';

/**
 * Choosing messages for a share link, a picture or the favourites. A favourite holds whole pairs. What goes out to
 * others is chosen one by one: the question above an answer may tell what the reader must not know.
 */
export function useSelection(pair: number[]) {
  const [id = NaN] = pair;
  const isSelected = useNavigationContext(workspace => workspace.selectedMessages.includes(id));
  const workspaceStore = useWorkspaceStore();
  return {
    isSelected,
    toggle() {
      const {chatFavoriteMode, setSelectedMessages} = workspaceStore.getState();
      const pressed = chatFavoriteMode ? pair : pair.slice(0, 1);
      setSelectedMessages(selected =>
        selected.includes(id)
          ? selected.filter(other => !pressed.includes(other))
          : [...new Set([...selected, ...pressed])],
      );
    },
  };
}
