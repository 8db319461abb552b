import {useNavigationContext, type NavigationContext} from './NavigationContext';

/**
 * Whether the user may see a page. What the device holds of him may open it at once, but is from an earlier day: only
 * what the server has said since turns him away.
 */
export function useAccess(mayEnter: (workspace: NavigationContext) => boolean) {
  const isAllowed = useNavigationContext(mayEnter);
  const phase = useNavigationContext(({userPhase, rightsPhase}) =>
    userPhase === 'read' ? rightsPhase : userPhase,
  );
  return {isAllowed, isDenied: !isAllowed && phase === 'read', phase};
}
