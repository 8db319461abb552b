import {useCallback} from 'react';
import {showToast} from '@/core/toast';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {useOpenFile} from '@/state/destinations/useOpenFile';
import {useOpenSharedFile} from '@/state/destinations/useOpenSharedFile';

/** Opens a stored report as a file of its own, with everything that can be done with files. */
export function useOpenReportFile(fileKey: string, navigation: MobileNavigation | null | undefined) {
  const store = useWorkspaceStore();
  const findFile = useNavigationContext(workspace => workspace.findFile);
  const openFile = useOpenFile(navigation);
  const openSharedFile = useOpenSharedFile();
  const setIsFavoriteMode = useNavigationContext(workspace => workspace.setIsFavoriteMode);

  return useCallback(async (): Promise<boolean> => {
    if (openSharedFile(fileKey)) return true;
    const isReport = ({key}: {key: string}) => key === fileKey;
    const held = store.getState().files.find(isReport);
    // Turning the favourites off changes what is selected, so the file comes last.
    setIsFavoriteMode(false);
    // A report of this moment is not in the list yet.
    const file = held ?? (await findFile(isReport));
    if (file) openFile(file);
    else showToast('未找到该文件，请稍后重试', 'warning');
    return file !== undefined;
  }, [fileKey, findFile, openFile, openSharedFile, setIsFavoriteMode, store]);
}
