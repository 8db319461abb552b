import {useMemo} from 'react';
import {useAnswer} from '@/core/useAnswer';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';
import {useReadOn} from '@/state/workspace/inquiries/useReadOn';
import {searchInquirers} from './inquirerRows';

/** The rows that a search finds. */
export function useInquirerSearch(query: string): {rows: readonly InquirerListItem[]; isSearching: boolean} {
  const inquirers = useNavigationContext(workspace => workspace.aliInquirers);
  const readAll = useNavigationContext(workspace => workspace.getAllInquirer);
  const isWanted = query.trim() !== '' && inquirers.length > 0;

  // The inbox page lists no companies. The backend knows them from the buyers' cards.
  const {data: companies, phase} = useAnswer(
    isWanted,
    isWanted && (async () => new Map((await readAll()).map(buyer => [buyer.ali_inquirer_id, buyer.company]))),
    '读取询盘人的公司失败:',
  );
  const rows = useMemo(() => searchInquirers(inquirers, query, companies), [inquirers, query, companies]);
  const isReadingOn = useReadOn(query);
  return {rows, isSearching: isReadingOn || (isWanted && phase === 'unread')};
}
