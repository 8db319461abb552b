import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';

/** Choosing messages for a share link, a picture or the favourites. A message comes with its partner. */
export function useSelection(pair: number[]) {
  const [id = NaN] = pair;
  const isSelected = useNavigationContext(workspace => workspace.selectedMessages.includes(id));
  const workspaceStore = useWorkspaceStore();
  return {
    isSelected,
    toggle: () =>
      workspaceStore
        .getState()
        .setSelectedMessages(selected =>
          selected.includes(id)
            ? selected.filter(other => !pair.includes(other))
            : [...new Set([...selected, ...pair])],
        ),
  };
}
