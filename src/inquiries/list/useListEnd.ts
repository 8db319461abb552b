import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** What there is to say below the last conversation. A search reads the list on by itself. */
export const useListEnd = (isSearching: boolean): 'loading' | 'complete' | undefined =>
  useNavigationContext(({aliInquirerLoadingMore, aliInquirersEnd, aliInquirers}) => {
    if (aliInquirers.length === 0) return undefined;
    if (aliInquirersEnd === 'reached') return 'complete';
    return aliInquirerLoadingMore || isSearching || aliInquirersEnd === 'awaited' ? 'loading' : undefined;
  });
