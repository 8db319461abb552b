import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** What there is to say below the last conversation, whatever a search shows of them. */
export const useListEnd = (): 'loading' | 'complete' | undefined =>
  useNavigationContext(({aliInquirerLoadingMore, showNoNewInquirersTip, aliInquirers}) => {
    if (aliInquirerLoadingMore) return 'loading';
    return showNoNewInquirersTip && aliInquirers.length > 0 ? 'complete' : undefined;
  });
