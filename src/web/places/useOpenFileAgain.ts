import {useMemo} from 'react';
import type {OpenThing} from '@/navigation/place/places';
import {useOpenThing} from '@/navigation/place/useOpenThing';
import {FILE_DETAIL_VIEW, LIST_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';
import type {FileItem} from '@/state/workspace/types';
import {useIsPageCompact} from '@/ui/layers/coveredPage';

interface OpenFile extends OpenThing {
  file?: FileItem;
  isFavorite?: boolean;
}

/** The file page's place: the file that is read. */
export function useOpenFileAgain(): boolean {
  const store = useWorkspaceStore();
  const isCompact = useIsPageCompact();
  const isDetail = useNavigationContext(workspace => workspace.mobileNavState.currentView === 'detail');
  const selected = useNavigationContext(workspace => workspace.selectedFile);
  const isFavorite = useNavigationContext(workspace => workspace.isFavoriteMode);

  const open = useMemo<OpenFile>(() => {
    if (isCompact && !(isDetail && selected)) return {key: 'list', isFirst: true};
    const key = [selected?.id, isFavorite && 'favorites'].filter(Boolean).join(' ');
    return {key, file: selected ?? undefined, isFavorite};
  }, [isCompact, isDetail, isFavorite, selected]);

  function show({file, isFavorite: wasFavorite = false}: OpenFile) {
    const {files, onFileSelect, setIsFavoriteMode} = store.getState();
    if (isCompact) store.setState({mobileNavState: file ? FILE_DETAIL_VIEW : LIST_VIEW});
    setIsFavoriteMode(wasFavorite);
    // The list may have a newer record.
    onFileSelect(files.find(({id}) => id === file?.id) ?? file ?? null);
  }

  const isInPlaceOf = ({file: before}: OpenFile) =>
    before !== undefined && !store.getState().files.some(({id}) => id === before.id);
  return useOpenThing('file', open, {show, isInPlaceOf});
}
