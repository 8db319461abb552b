import {exportProspectCompanies} from '@/api/prospects';
import type {DownloadedFile} from '@/api/results';
import {FAILED_TEXT} from '@/core/request/failureText';
import {tellRefusal} from '@/state/freshness/tellRefusal';
import {saveFileFromArrayBuffer} from '@/ui/saveFileCrossPlatform';

const FILE_NAME = 'prospect-companies.xlsx';
/** An export names its companies in the address, and few servers take one above 8,000 characters. */
const LONGEST_LIST = 7000;

/** Parts of the list that each fit into one address. */
function cutForAddress(companyIds: readonly number[]): number[][] {
  const parts: number[][] = [];
  let length = Infinity;
  for (const id of companyIds) {
    const own = encodeURIComponent(`${id},`).length;
    if (length + own > LONGEST_LIST) {
      parts.push([]);
      length = 0;
    }
    parts.at(-1)!.push(id);
    length += own;
  }
  return parts;
}

/** "客户.xlsx" becomes "客户-1.xlsx". */
const numberedName = (name: string, number: number) => name.replace(/(\.[^.]*)?$/, `-${number}$1`);

/** Hands over the companies as spreadsheets, or says why it cannot. `onProgress` hears which file is being fetched. */
export async function exportCompanies(
  companyIds: readonly number[],
  onProgress?: (file: number, files: number) => void,
): Promise<boolean> {
  if (companyIds.length === 0) return false;
  const parts = cutForAddress(companyIds);
  // All files are fetched before the first is handed over: some of them would pass for the whole.
  const files: DownloadedFile[] = [];
  for (const ids of parts) {
    onProgress?.(files.length + 1, parts.length);
    const result = await exportProspectCompanies(ids);
    const {success, data, error} = result;
    if (!success || !data) {
      console.warn('exportSelectedCompanies failed:', error);
      tellRefusal({...result, error: `导出失败：${error || FAILED_TEXT}`}, '客户', '');
      return false;
    }
    files.push(data);
  }
  for (const [position, {filename = FILE_NAME, contentType, data}] of files.entries()) {
    await saveFileFromArrayBuffer({
      filename: files.length > 1 ? numberedName(filename, position + 1) : filename,
      mimeType: contentType,
      arrayBuffer: data,
    });
  }
  return true;
}
