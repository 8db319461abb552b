import {useCallback} from 'react';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOpenFile} from '@/state/destinations/useOpenFile';
import {useOpenSharedFile} from '@/state/destinations/useOpenSharedFile';

/** Opens a stored report as a file of its own, with everything that can be done with files. */
export function useOpenReportFile(fileKey: string, navigation: MobileNavigation | null | undefined) {
  const files = useNavigationContext(workspace => workspace.files);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const openFile = useOpenFile(navigation);
  const openSharedFile = useOpenSharedFile();
  const setIsFavoriteMode = useNavigationContext(workspace => workspace.setIsFavoriteMode);

  return useCallback(async (): Promise<boolean> => {
    if (openSharedFile(fileKey)) return true;
    const isReport = ({key}: {key: string}) => key === fileKey;
    // A report of this moment is not in the list yet.
    const file = files.find(isReport) ?? (await refreshFiles()).find(isReport);
    if (!file) return false;
    // Turning the favourites off changes what is selected, so the file comes last.
    setIsFavoriteMode(false);
    openFile(file);
    return true;
  }, [fileKey, files, openFile, openSharedFile, refreshFiles, setIsFavoriteMode]);
}
