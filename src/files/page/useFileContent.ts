import {getTradeFile, readFileText} from '@/api/files';
import {isMissing} from '@/api/results';
import type {TendataCompanyFile} from '@/api/tradeFile';
import type {LoadPhase} from '@/core/loadPhase';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useAnswer} from '@/core/useAnswer';
import type {FileItem} from '@/state/workspace/types';
import {isReport, isTradeFile} from '../fileKind';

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

type Content = Pick<FileContent, 'record'> & {text?: string};

/** Reads the file's content; undefined when it has none to be read. */
function loadOf(file: FileItem | null, accessToken?: string): (() => Promise<Content>) | undefined {
  if (!file) return undefined;
  const {url, meta, updated_at} = file;
  if (!url || !meta.file_name) return undefined;
  // A trade-data file may have any name, also that of a report.
  const {tendata_id: id} = meta;
  if (isTradeFile(file)) return id ? async () => ({record: await getTradeFile(String(id))}) : undefined;
  return isReport(file) ? async () => ({text: await readFileText(url, updated_at, accessToken)}) : undefined;
}

/**
 * The content of the given file. It belongs to that file alone, from the first frame after a new selection.
 * A screen that nobody sees loads nothing before it comes to the front.
 */
export function useFileContent(file: FileItem | null, isInFront: boolean): FileContent {
  const load = loadOf(
    file,
    useAuthContext(auth => auth.authData?.accessToken),
  );
  // A rating or a favourite makes another record of the same file, whose reader stays where he is.
  // A report that was written anew keeps its address, and only its time tells.
  const source = file && `${file.id} ${file.url} ${file.updated_at}`;
  const {data, phase, failure, readAgain} = useAnswer(source, isInFront && load, 'Failed to download file:');
  return {
    text: '',
    ...data,
    phase: load ? phase : 'read',
    isGone: isMissing(failure),
    retry: readAgain,
  };
}
