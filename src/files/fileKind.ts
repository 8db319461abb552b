import type {FileItem} from '@/state/workspace/types';

/** The ending of a file's name in lower case; a name without one counts whole. */
export const getFileType = (fileName: string | undefined): string =>
  fileName?.split('.').pop()?.toLowerCase() || 'unknown';

export function isFileTypeSupported(fileName: string | undefined): boolean {
  const type = getFileType(fileName);
  return type === 'md' || type === 'markdown';
}

export const isTradeFile = ({meta}: FileItem): boolean => meta.type === 'tendata';

/** A text, to be read, marked and exported. */
export const isReport = (file: FileItem): boolean =>
  !isTradeFile(file) && isFileTypeSupported(file.meta.file_name);

export const canBeShown = (file: FileItem): boolean => isTradeFile(file) || isReport(file);
