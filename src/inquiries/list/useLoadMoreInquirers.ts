import {useRef} from 'react';
import type {NativeScrollEvent, NativeSyntheticEvent} from 'react-native';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** A list that rests this long has ended its move. */
const REST_MS = 150;

/**
 * The properties that make a list ask for further conversations near its end, at most once for each move of the
 * user. Moves are told apart by their pauses, since a browser reports no flings.
 */
export function useLoadMoreInquirers(threshold: number, failureLine: string) {
  const loadMore = useNavigationContext(workspace => workspace.loadMoreAliInquirers);
  // Of the whole list, whatever a search shows of it: the inbox page goes on from there.
  const lastId = useNavigationContext(workspace => workspace.aliInquirers.at(-1)?.ali_inquirer_id);
  const isBusy = useNavigationContext(
    workspace => workspace.aliInquirerLoading || workspace.aliInquirerLoadingMore,
  );
  const hasAsked = useRef(false);
  const lastScroll = useRef({offset: 0, at: 0});

  function handleLoadMore() {
    if (hasAsked.current || isBusy || lastId === undefined) return;
    hasAsked.current = true;
    loadMore(lastId).catch(error => console.error(failureLine, error));
  }

  function onScroll({nativeEvent}: NativeSyntheticEvent<NativeScrollEvent>) {
    const {contentOffset, contentSize, layoutMeasurement: view} = nativeEvent;
    const before = lastScroll.current;
    if (contentOffset.y === before.offset) return;
    lastScroll.current = {offset: contentOffset.y, at: Date.now()};
    if (Date.now() - before.at > REST_MS) hasAsked.current = false;
    // The list tells of its end once only, and that may have been during a load.
    const remaining = contentSize.height - contentOffset.y - view.height;
    if (contentOffset.y > before.offset && remaining <= view.height * threshold) handleLoadMore();
  }

  return {onEndReached: handleLoadMore, onEndReachedThreshold: threshold, onScroll, scrollEventThrottle: 50};
}
