import {send} from '@/api/send';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {tellGone} from '@/state/freshness/tellRefusal';
import {pageOf} from '@/state/lists/listPages';
import {createListReader} from '@/state/lists/listReader';
import {createStoredList} from '@/state/lists/storedList';
import type {FileMembers} from '../NavigationContext';
import {readFileRecord} from '../records';
import {questionOf, type StoreAccess} from '../storeAccess';
import type {FileItem} from '../types';
import {getFileIcon} from './fileIcon';
import {extractFilePaths} from './fileLinks';

/** What a user who has just signed in finds. */
export const emptyFiles = () => ({files: [], filesPhase: 'unread' as const, selectedFile: null});

const storedFiles = createStoredList('files', readFileRecord);

export function createFileMembers(access: StoreAccess, adminFilter: () => string): FileMembers {
  const {get, set, around} = access;
  let failure: object | undefined;

  const list = createListReader<FileItem>({
    failure: 'Failed to fetch files:',
    readPage: (page, filter) =>
      pageOf(send({path: `/files?page=${page}&pageSize=20${filter}`}), readFileRecord),
    keyOf: ({id}) => id,
    retries: access.questions,
    question: () => questionOf(access, `&favorite_only=${get().isFavoriteMode}${adminFilter()}`),
    get: () => ({rows: get().files, phase: get().filesPhase}),
    set({rows: files, phase: filesPhase}) {
      const {selectedFile} = get();
      // What is open may have been written anew.
      const open = selectedFile && files.find(({id}) => id === selectedFile.id);
      set({files, filesPhase, ...(open && {selectedFile: open})});
    },
    setLoading: fileLoading => set({fileLoading}),
    onMissing(gone) {
      const {selectedFile, isFavoriteMode, ownUserId} = get();
      // While only favourites are listed, a file may be missing there that still exists.
      if (isFavoriteMode || !gone.some(({id}) => id === selectedFile?.id)) return;
      set({selectedFile: null});
      tellGone('文件', selectedFile?.user_id === ownUserId);
    },
    stored: {list: storedFiles, filter: '&favorite_only=false'},
    onEnd: ended => (failure = ended),
  });
  access.keepFresh('files', list.refresh);

  return {
    ...emptyFiles(),
    fileLoading: false,
    setFiles: next => (typeof next === 'function' ? list.change(next) : set({files: next})),
    onFileSelect: selectedFile => set({selectedFile}),
    changeFile(id, fields) {
      const withChanges = (file: FileItem) => (file.id === id ? {...file, ...fields} : file);
      const {selectedFile, isFavoriteMode} = get();
      get().setFiles(files => files.map(withChanges));
      if (selectedFile?.id !== id) return;
      const leavesFavorites = isFavoriteMode && fields.favorite_item_id === null;
      set({selectedFile: leavesFavorites ? null : withChanges(selectedFile)});
    },
    getFileIcon,
    extractFilePaths,

    async refreshFiles() {
      if (!around().session) return [];
      await list.load();
      return get().files;
    },

    async findFile(isWanted) {
      // The platform's staff have the files of one day or one user listed.
      return (await list.find(isWanted)) ?? (failure || adminFilter() ? undefined : false);
    },

    async deleteFile(id) {
      if (!around().session) return;
      const path = `/files/${encodeURIComponent(id)}`;
      await list.remove(id, async () => {
        const {error, status} = await send({method: 'DELETE', path});
        // Deleted elsewhere before: what the user wants is so.
        const isGone = !error || status === 404;
        if (!isGone) {
          console.warn('Failed to delete file:', error);
          showToast(refusalText(error, '删除文件失败'), 'error');
        }
        return isGone;
      });
      if (get().selectedFile?.id === id && !get().files.some(file => file.id === id))
        set({selectedFile: null});
    },

    async pinFile(id, pinned) {
      if (!around().session) return;
      const path = `/files/${encodeURIComponent(id)}`;
      // The backend takes this one change without a content type.
      const {error} = await send({method: 'PATCH', path, body: {pinned}, isJson: false});
      if (error) console.warn('Failed to pin file:', error);
      void get().refreshFiles();
    },
  };
}
