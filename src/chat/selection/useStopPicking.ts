import {useCallback} from 'react';
import {useSharingStore} from '@/state/sharing/SharingContext';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';

/** Gives the function that ends the picking of messages, whatever they were picked for. */
export function useStopPicking(): () => void {
  const workspace = useWorkspaceStore();
  const sharing = useSharingStore();
  return useCallback(() => {
    const {setSelectedMessages, setChatFavoriteMode} = workspace.getState();
    setSelectedMessages([]);
    setChatFavoriteMode(false);
    sharing.getState().setChatSharingMode(false);
  }, [workspace, sharing]);
}
