import {useMemo} from 'react';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';
import {useReadOn} from '@/state/workspace/inquiries/useReadOn';
import {searchInquirers} from './inquirerRows';

/** The rows that a search finds. */
export function useInquirerSearch(query: string): {rows: readonly InquirerListItem[]; isSearching: boolean} {
  const inquirers = useNavigationContext(workspace => workspace.aliInquirers);
  const rows = useMemo(() => searchInquirers(inquirers, query), [inquirers, query]);
  return {rows, isSearching: useReadOn(query)};
}
