import {send} from '@/api/send';
import {createListLoader, type ListPage} from '../listLoader';
import type {FileMembers} from '../NavigationContext';
import {readFileRecord} from '../records';
import {setterOf, type StoreAccess} from '../storeAccess';
import type {FileItem} from '../types';
import {getFileIcon} from './fileIcon';
import {extractFilePaths} from './fileLinks';

/** What a user who has just signed in finds. */
export const emptyFiles = () => ({files: [], selectedFile: null});

export function createFileMembers(access: StoreAccess, adminFilter: () => string): FileMembers {
  const {get, set, around} = access;
  const setFiles = setterOf(access, 'files');
  let changes = 0;

  const loadList = createListLoader<FileItem>({
    failure: 'Failed to fetch files:',
    readPage: (page, filter) => send<ListPage<FileItem>>({path: `/files?page=${page}&pageSize=20${filter}`}),
    readRow: readFileRecord,
    retries: access.retries,
    question: () => ({
      accessToken: around().session?.accessToken,
      filter: `&favorite_only=${get().isFavoriteMode}${adminFilter()}`,
    }),
    held: () => get().files,
    show: files => set({files}),
    setLoading: (fileLoading, fileLoadFailed = false) => set({fileLoading, fileLoadFailed}),
    changes: () => changes,
    fillsPageByPage: true,
  });

  /** Sends a change and shows what became of it through the reload that follows. */
  async function change(request: Parameters<typeof send>[0], failure: string, showEarly?: () => void) {
    if (!around().session) return;
    const {error} = await send(request);
    if (error) console.warn(failure, error);
    else showEarly?.();
    void get().refreshFiles();
  }

  return {
    ...emptyFiles(),
    fileLoading: false,
    fileLoadFailed: false,
    setFiles(next) {
      changes += 1;
      setFiles(next);
    },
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
      await loadList();
      return get().files;
    },

    async deleteFile(id) {
      const request = {method: 'DELETE', path: `/files/${encodeURIComponent(id)}`} as const;
      await change(request, 'Failed to delete file:', () => {
        get().setFiles(files => files.filter(file => file.id !== id));
        if (get().selectedFile?.id === id) set({selectedFile: null});
      });
    },

    async pinFile(id, pinned) {
      const path = `/files/${encodeURIComponent(id)}`;
      // The backend takes this one change without a content type.
      await change({method: 'PATCH', path, body: {pinned}, isJson: false}, 'Failed to pin file:');
    },
  };
}
