import {useEffect, useMemo, useState} from 'react';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';
import {searchInquirers} from './inquirerRows';

/** The user has stopped typing by then. */
const TYPED_MS = 400;

/**
 * The rows that a search finds. The inbox page lists its conversations a stretch at a time, so as long as something
 * is searched for, it is read on to its end.
 */
export function useInquirerSearch(query: string): {rows: readonly InquirerListItem[]; isSearching: boolean} {
  const readOn = useNavigationContext(workspace => workspace.readOnAliInquirers);
  const inquirers = useNavigationContext(workspace => workspace.aliInquirers);
  const rows = useMemo(() => searchInquirers(inquirers, query), [inquirers, query]);
  const [searched, setSearched] = useState('');
  const sought = query.trim();

  useEffect(() => {
    if (!sought) return;
    let isWanted = true;
    const timer = setTimeout(() => {
      readOn(() => isWanted)
        .catch((failure: unknown) => console.error('搜索询盘人失败:', failure))
        .finally(() => isWanted && setSearched(sought));
    }, TYPED_MS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [readOn, sought]);

  return {rows, isSearching: sought !== '' && searched !== sought};
}
