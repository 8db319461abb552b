import {useMemo} from 'react';
import type {FileItem} from '@/state/workspace/types';
import {groupItemsByCompany, groupItemsByTime} from './fileGroups';

/** "ungrouped" shows the files that belong to no company. */
export type FileGrouping = 'none' | 'company' | 'ungrouped';

export interface FileSection {
  label: string;
  data: FileItem[];
}

/** The text counts as typed, blanks included. */
export function matchesFile({id, meta, chat_name}: FileItem, query: string): boolean {
  const lowerQuery = query.toLowerCase();
  return (
    [meta?.file_name, chat_name].some(text => text?.toLowerCase().includes(lowerQuery)) ||
    String(id).includes(query)
  );
}

/** The files that match, in the groups in which the list shows them. */
export function useShownFiles(
  files: readonly FileItem[],
  query: string,
  grouping: FileGrouping,
): FileSection[] {
  return useMemo(() => {
    let shown = files;
    if (query) shown = shown.filter(file => matchesFile(file, query));
    if (grouping === 'ungrouped') shown = shown.filter(file => !file.company_name);
    const groups = grouping === 'company' ? groupItemsByCompany(shown) : groupItemsByTime(shown);
    return [...groups].map(([label, data]) => ({label, data}));
  }, [files, query, grouping]);
}
