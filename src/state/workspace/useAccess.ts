import {useNavigationContext, type NavigationContext} from './NavigationContext';

/**
 * Whether the user may see a page. What the device holds of him may open it at once, but is from an earlier day: only
 * what the server has said since turns him away.
 * What the platform's staff may do is a question of its own.
 */
export function useAccess(mayEnter: (workspace: NavigationContext) => boolean, isForStaff = false) {
  const isAllowed = useNavigationContext(mayEnter);
  const phase = useNavigationContext(({userPhase, rightsPhase}) =>
    isForStaff && userPhase === 'read' ? rightsPhase : userPhase,
  );
  const readAgain = useNavigationContext(workspace => workspace.refreshUserInfo);
  return {isAllowed, isDenied: !isAllowed && phase === 'read', phase, readAgain};
}
