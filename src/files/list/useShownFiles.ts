import {useDeferredValue, useMemo} from 'react';
import {useToday} from '@/core/clock';
import {searchFormOf} from '@/core/text';
import type {FileItem} from '@/state/workspace/types';
import {groupItemsByCompany, groupItemsByTime} from './fileGroups';

/** "ungrouped" shows the files that belong to no company. */
export type FileGrouping = 'none' | 'company' | 'ungrouped';

export interface FileSection {
  label: string;
  data: FileItem[];
}

/** More than a screen shows. The newest files come first, so the others stand below it. */
const FIRST_PORTION = 100;

/** By what its row says, and by its company. */
export function matchesFile(
  {id, meta, chat_name, inquirer_name, company_name}: FileItem,
  query: string,
): boolean {
  const wanted = searchFormOf(query);
  return (
    [meta.file_name, chat_name, inquirer_name, company_name].some(text =>
      searchFormOf(text).includes(wanted),
    ) || String(id).includes(wanted)
  );
}

/** The files that match, in the groups in which the list shows them. */
export function useShownFiles(
  files: readonly FileItem[],
  query: string,
  grouping: FileGrouping,
): FileSection[] {
  // The first frame costs the same however many files there are; the rest is grouped behind it.
  const isWhole = useDeferredValue(true, files.length <= FIRST_PORTION);
  const today = useToday();
  return useMemo(() => {
    let shown = isWhole ? files : files.slice(0, FIRST_PORTION);
    if (query) shown = shown.filter(file => matchesFile(file, query));
    if (grouping === 'ungrouped') shown = shown.filter(file => !file.company_name);
    const groups = grouping === 'company' ? groupItemsByCompany(shown) : groupItemsByTime(shown, today);
    return [...groups].map(([label, data]) => ({label, data}));
  }, [files, isWhole, query, grouping, today]);
}
