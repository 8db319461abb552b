import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** What there is to say below the last conversation. A search reads the list on by itself. */
export const useListEnd = (isSearching: boolean): 'loading' | 'complete' | 'silent' | undefined =>
  useNavigationContext(({aliInquirerLoadingMore, aliInquirersEnd, aliInquirers}) => {
    if (aliInquirers.length === 0) return undefined;
    if (aliInquirerLoadingMore || isSearching || aliInquirersEnd === 'awaited') return 'loading';
    if (aliInquirersEnd === 'reached') return 'complete';
    return aliInquirersEnd === 'silent' ? 'silent' : undefined;
  });

/** A page that has nothing more is as silent as one that does not get ahead. */
export const SILENT_END = '国际站没有给出更多会话';
