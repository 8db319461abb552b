import {NAVIGATION_ROUTES} from '@/core/constants';
import {getRequiredEnvVar} from '@/core/env';
import {normalizeWebDomain} from '@/core/webSite';
import {isPureWeb} from '@/core/platform';

/** The web site's own origin where the app runs in it, so that links made on a trial site open there. */
const siteOrigin = () =>
  isPureWeb() ? window.location.origin : normalizeWebDomain(getRequiredEnvVar('EXPO_PUBLIC_DOMAIN'));

/** The public address of a share link; undefined without the key that the link is found by. */
export function shareAddress(hash: string | undefined): string | undefined {
  if (!hash) return undefined;
  return `${siteOrigin()}${NAVIGATION_ROUTES.SHARING}?sharing_hash=${encodeURIComponent(hash)}`;
}
