import {createFileFavorites, deleteFileFavorite} from '@/api/favorites';
import {pause} from '@/core/pause';
import {refusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {tellRefusal} from '@/state/freshness/tellRefusal';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';
import {useOneAtATime} from '@/ui/useOneAtATime';

/** The second press of a double one must not undo the first, however quick the server is. */
const DOUBLE_PRESS_MS = 400;

/** Gives the function that makes the file a favourite, or no longer one, and whether it is at work. */
export function useFileFavorite({id, favorite_item_id: favoriteId}: FileItem) {
  const session = useAuthContext(auth => auth.authData);
  const changeFile = useNavigationContext(workspace => workspace.changeFile);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const [isBusy, runAlone] = useOneAtATime();

  async function add() {
    const result = await createFileFavorites({file_ids: [id]}, session);
    // Where no reply names the entry, the list does: the answer alone may have been lost.
    const entryId =
      result.data?.items?.[0]?.id ?? (await refreshFiles()).find(file => file.id === id)?.favorite_item_id;
    if (!result.success && !entryId) return tellRefusal(result, '文件', '收藏失败');
    changeFile(id, {favorite_item_id: entryId});
    showToast('收藏成功', 'success');
  }

  async function remove(entryId: number) {
    const {success, error, isMissing} = await deleteFileFavorite(entryId, session);
    // Removed elsewhere before: what the user wants is so.
    if (!success && !isMissing) return showToast(refusalText(error, '取消收藏失败'), 'error');
    changeFile(id, {favorite_item_id: null});
    showToast('取消收藏成功', 'success');
  }

  const handleFavorite = () =>
    runAlone(async () => {
      await Promise.all([favoriteId ? remove(favoriteId) : add(), pause(DOUBLE_PRESS_MS)]);
    });
  return {isBusy, handleFavorite};
}
