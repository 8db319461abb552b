import {ROUTES} from '@/core/constants';

/** The code of an invitation link has to outlast the sign-in that the link leads through. */
function invitationQuery(): string {
  const sId = new URLSearchParams(window.location.search).get('sId');
  return sId ? `?${new URLSearchParams({sId})}` : '';
}

/** Where a provider sends the user back to. */
export const returnAddress = (): string => window.location.origin + ROUTES.LOGIN + invitationQuery();

/** Takes tokens out of the address bar and of the history. */
export function dropFragment(): void {
  window.history.replaceState(window.history.state, '', window.location.pathname + invitationQuery());
}
