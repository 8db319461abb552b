import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** What there is to say below the last conversation. A search reads the list on by itself. */
export const useListEnd = (isSearching: boolean): 'loading' | 'complete' | undefined =>
  useNavigationContext(({aliInquirerLoadingMore, showNoNewInquirersTip, aliInquirers}) => {
    if (aliInquirers.length === 0) return undefined;
    if (aliInquirerLoadingMore || isSearching) return 'loading';
    return showNoNewInquirersTip ? 'complete' : undefined;
  });
