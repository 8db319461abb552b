import {AppState} from 'react-native';
import {getEnvVar} from '@/core/env';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {buildAuthenticatedWebUrl} from '@/core/handOver';
import type {AuthData} from '@/core/session/types';
import {onWindowFocus} from '@/device/browsing/browserPage';
import {openAddress} from '@/device/browsing/openAddress';

let isWatchingReturn = false;

/** Whoever comes back from the centre may have bought something there. */
function reloadPointsOnReturn() {
  if (isWatchingReturn) return;
  isWatchingReturn = true;
  const reload = () => emitCrossPlatformEvent('credit_done', {});
  AppState.addEventListener('change', state => state === 'active' && reload());
  // The desktop's window stays in sight beside the browser, and so never counts as having been away.
  onWindowFocus(reload);
}

/** Opens the web site's membership centre in the browser, signed in. Tells whether a browser took it. */
export async function openMembershipCentre(session: AuthData, path = '/credit-modal'): Promise<boolean> {
  const isOpen = await openAddress(buildAuthenticatedWebUrl(session, path, getEnvVar('DOMAIN')));
  if (isOpen) reloadPointsOnReturn();
  return isOpen;
}
