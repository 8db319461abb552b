import {useEffect, useEffectEvent, useRef} from 'react';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** The properties that make a list ask for further conversations near its end. */
export function useLoadMoreInquirers(threshold: number, failureLine: string) {
  const loadMore = useNavigationContext(workspace => workspace.loadMoreAliInquirers);
  // Of the whole list, whatever a search shows of it: the inbox page goes on from there.
  const lastId = useNavigationContext(workspace => workspace.aliInquirers.at(-1)?.ali_inquirer_id);
  const isBusy = useNavigationContext(
    workspace => workspace.aliInquirerLoading || workspace.aliInquirerLoadingMore,
  );
  // The list tells of its end once only, and that may be during a load.
  const isDue = useRef(false);

  function handleLoadMore() {
    isDue.current = isBusy;
    if (isBusy || lastId === undefined) return;
    loadMore(lastId).catch(error => console.error(failureLine, error));
  }

  const goOn = useEffectEvent(() => isDue.current && handleLoadMore());
  useEffect(() => {
    if (!isBusy) goOn();
  }, [isBusy]);

  return {onEndReached: handleLoadMore, onEndReachedThreshold: threshold};
}
