import {useCallback} from 'react';
import {goneText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import type {MobileNavigation} from '@/navigation/navigate';
import {useLatestWish} from '@/navigation/useLatestWish';
import {useWorkspaceStore} from '@/state/workspace/NavigationContext';
import {useOpenFile} from './useOpenFile';
import {useOpenSharedFile} from './useOpenSharedFile';

/** Shows the generated file that is stored under a key, or says that there is none. Gives whether it does. */
export function useOpenFileByKey(navigation?: MobileNavigation | null): (key: string) => Promise<boolean> {
  const store = useWorkspaceStore();
  const openFile = useOpenFile(navigation);
  const openSharedFile = useOpenSharedFile();
  const noteWish = useLatestWish();

  return useCallback(
    async wanted => {
      if (openSharedFile(wanted)) return true;
      const isWanted = ({key}: {key: string}) => key === wanted;
      const isWished = noteWish();
      const {files, findFile, isFavoriteMode, setIsFavoriteMode} = store.getState();
      const held = files.find(isWanted);
      // Only favourite files are listed while favourites are read, and leaving them changes what is selected.
      setIsFavoriteMode(false);
      const file = held ?? (await findFile(isWanted));
      // Leaving the favourites closes the text in which the link stood, which is no change of the user's mind.
      if (!isFavoriteMode && !isWished()) return false;
      if (file) openFile(file);
      else showToast(file === false ? goneText('文件') : '未找到该文件，请稍后重试', 'warning');
      return Boolean(file);
    },
    [noteWish, openFile, openSharedFile, store],
  );
}
