import {useEffect} from 'react';
import {updateUserInfo} from '@/api/userInfo';
import {useQuietMoment} from '@/ui/layers/useQuietMoment';
import {useTour} from '@/ui/tour/TourProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsInFront} from '@/navigation/useIsInFront';

const START_DELAY_MS = 2500;

/** Shows a new user around, once. The tour begins at the tab bar, which only the lists have below them. */
export function useFirstVisitTour(): void {
  const isInFront = useIsInFront();
  const isUnread = useNavigationContext(workspace => workspace.conversationsPhase === 'unread');
  const userId = useNavigationContext(({userInfo}) =>
    userInfo?.phone && userInfo.first_accessed !== true ? userInfo.user_id : undefined,
  );
  const setUserInfo = useNavigationContext(workspace => workspace.setUserInfo);
  const isRunning = useTour(tour => tour.currentStep !== null);
  const start = useTour(tour => tour.start);

  const isWanted = userId !== undefined && isInFront && !isUnread && !isRunning;
  const isDue = useQuietMoment(isWanted, START_DELAY_MS);

  useEffect(() => {
    if (!isDue || !userId) return;
    start('tab_chat');
    // Marked here first: whatever the server says, the tour does not start twice in this run.
    setUserInfo(user => user && {...user, first_accessed: true});
    updateUserInfo({user_id: userId, first_accessed: true})
      .then(updated => updated && setUserInfo(user => (user?.user_id === userId ? updated : user)))
      .catch((error: unknown) => console.error('Failed to update first_accessed:', error));
  }, [isDue, setUserInfo, start, userId]);
}
