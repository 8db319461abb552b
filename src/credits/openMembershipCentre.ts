import {getEnvVar} from '@/core/env';
import {buildAuthenticatedWebUrl} from '@/core/webSite';
import type {AuthData} from '@/core/session/types';
import {openAddress} from '@/device/browsing/openAddress';

/** Opens the web site's membership centre in the browser, signed in. Tells whether a browser took it. */
export const openMembershipCentre = (session: AuthData, path = '/credit-modal'): Promise<boolean> =>
  openAddress(buildAuthenticatedWebUrl(session, path, getEnvVar('DOMAIN')));
