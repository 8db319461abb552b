import {useCallback, useEffect, useRef} from 'react';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/**
 * For steps that wait. Call the result before the wait; what it gives tells afterwards whether the user has
 * stayed with this conversation all the while.
 */
export function useStillThere(): () => () => boolean {
  const isInFront = useIsInFront();
  const inquirerId = useNavigationContext(workspace => workspace.selectedAliInquirer?.id);
  const visit = useRef(0);
  useEffect(() => () => void (visit.current += 1), [isInFront, inquirerId]);

  return useCallback(() => {
    const began = visit.current;
    return () => visit.current === began;
  }, []);
}
