import {useEffect, useEffectEvent, useState} from 'react';
import {getTradeFile, readFileText} from '@/api/files';
import type {TendataCompanyFile} from '@/api/tradeFile';
import {useAuthContext} from '@/core/session/AuthProvider';
import {takeAnswer} from '@/core/takeAnswer';
import type {FileItem} from '@/state/workspace/types';
import {isFileTypeSupported, isTradeFile} from '../fileKind';

export interface FileContent {
  /** Markdown. */
  text: string;
  /** Of a trade-data file. */
  record?: TendataCompanyFile;
  error: string;
  isLoading: boolean;
}

const NOTHING: FileContent = {text: '', error: '', isLoading: false};
const LOADING: FileContent = {...NOTHING, isLoading: true};

type Load = (accessToken?: string) => Promise<Partial<FileContent>>;

function downloadFileContent(url: string, failureText: string): Load {
  return async accessToken => {
    try {
      return {text: await readFileText(url, accessToken)};
    } catch (error) {
      console.error('Failed to download file:', error);
      return {error: failureText};
    }
  };
}

const fetchTendata =
  (id: string): Load =>
  async () => ({record: await getTradeFile(id)});

/** How the file's content is read; undefined when it has none to be read. */
function loadOf(file: FileItem | null, failureText: string): Load | undefined {
  const name = file?.meta?.file_name;
  if (!file?.url || !name) return undefined;
  // The name decides first, whatever else the file says of itself.
  if (isFileTypeSupported(name)) return downloadFileContent(file.url, failureText);
  const {tendata_id: id} = file.meta;
  return isTradeFile(file) && id ? fetchTendata(String(id)) : undefined;
}

interface FileContentOptions {
  /** A screen that nobody sees loads nothing before it comes to the front. */
  isInFront: boolean;
  failureText: string;
}

/** The content of the given file. It belongs to that file alone, from the first frame after a new selection. */
export function useFileContent(
  file: FileItem | null,
  {isInFront, failureText}: FileContentOptions,
): FileContent {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  // A rating or a favourite makes another record of the same file, whose reader stays where he is.
  // A report that was written anew keeps its address, and only its time tells.
  const source = file && `${file.id} ${file.url} ${file.updated_at}`;
  const [loaded, setLoaded] = useState<{source: string | null; content: FileContent}>();
  if (loaded && loaded.source !== source) setLoaded(undefined);
  const isCurrent = loaded?.source === source;
  const startLoad = useEffectEvent(() => loadOf(file, failureText)?.(accessToken));

  useEffect(() => {
    if (!isInFront || isCurrent) return undefined;
    const load = startLoad();
    return load && takeAnswer(load, content => setLoaded({source, content: {...NOTHING, ...content}}));
  }, [isCurrent, isInFront, source]);

  if (isCurrent) return loaded.content;
  return loadOf(file, failureText) ? LOADING : NOTHING;
}
