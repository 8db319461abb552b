import {useEffect, useEffectEvent, useState} from 'react';
import {getTradeFile, readFileText} from '@/api/files';
import {isMissing} from '@/api/results';
import type {TendataCompanyFile} from '@/api/tradeFile';
import type {LoadPhase} from '@/core/loadPhase';
import {useAuthContext} from '@/core/session/AuthProvider';
import {takeAnswer} from '@/core/questions';
import type {FileItem} from '@/state/workspace/types';
import {isFileTypeSupported, isTradeFile} from '../fileKind';

export interface FileContent {
  /** Markdown. */
  text: string;
  /** Of a trade-data file. */
  record?: TendataCompanyFile;
  phase: LoadPhase;
  /** It was deleted elsewhere. */
  isGone?: boolean;
  retry: () => Promise<void>;
}

type Load = (accessToken?: string) => Promise<Pick<FileContent, 'record'> & {text?: string}>;

const downloadFileContent =
  (url: string): Load =>
  async accessToken => ({text: await readFileText(url, accessToken)});

const fetchTendata =
  (id: string): Load =>
  async () => ({record: await getTradeFile(id)});

/** How the file's content is read; undefined when it has none to be read. */
function loadOf(file: FileItem | null): Load | undefined {
  const name = file?.meta.file_name;
  if (!file?.url || !name) return undefined;
  // The name decides first, whatever else the file says of itself.
  if (isFileTypeSupported(name)) return downloadFileContent(file.url);
  const {tendata_id: id} = file.meta;
  return isTradeFile(file) && id ? fetchTendata(String(id)) : undefined;
}

type Content = Omit<FileContent, 'retry'>;

async function read(load: ReturnType<Load>): Promise<Content> {
  try {
    return {text: '', ...(await load), phase: 'read'};
  } catch (error) {
    console.error('Failed to download file:', error);
    return {text: '', phase: 'failed', isGone: isMissing(error)};
  }
}

/**
 * The content of the given file. It belongs to that file alone, from the first frame after a new selection.
 * A screen that nobody sees loads nothing before it comes to the front.
 */
export function useFileContent(file: FileItem | null, isInFront: boolean): FileContent {
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);
  // A rating or a favourite makes another record of the same file, whose reader stays where he is.
  // A report that was written anew keeps its address, and only its time tells.
  const source = file && `${file.id} ${file.url} ${file.updated_at}`;
  const [loaded, setLoaded] = useState<{source: string | null; content: Content}>();
  if (loaded && loaded.source !== source) setLoaded(undefined);
  const isCurrent = loaded?.source === source;
  const startLoad = () => loadOf(file)?.(accessToken);
  const startFirst = useEffectEvent(startLoad);

  useEffect(() => {
    if (!isInFront || isCurrent) return undefined;
    const load = startFirst();
    return load && takeAnswer(read(load), content => setLoaded({source, content}));
  }, [isCurrent, isInFront, source]);

  async function retry() {
    const load = startLoad();
    const content = load && (await read(load));
    if (content)
      setLoaded(held =>
        held?.source === source && held.content.phase === 'failed' ? {source, content} : held,
      );
  }

  const content = isCurrent ? loaded.content : ({text: '', phase: loadOf(file) ? 'unread' : 'read'} as const);
  return {...content, retry};
}
