import {getEnvVar} from '@/core/env';

/** Whole origins: of the seller's inbox page, and of the site where the seller signs in to it. */
export const ONETALK_SITES = {
  inbox: getEnvVar('ONETALK_ORIGIN', ''),
  login: getEnvVar('ONETALK_LOGIN_ORIGIN', ''),
};

export const ONETALK_CONSTANTS = {BASE_URL: `${ONETALK_SITES.inbox}/message/weblitePWA.htm#/`};

/** Whether an address, or a bare origin, lies on one of the two sites. */
export const isOnOneTalkSite = (address: string): boolean =>
  Object.values(ONETALK_SITES).some(origin => address === origin || address.startsWith(`${origin}/`));

/** Whether this code runs at the inbox's own address. */
export const isInInboxFrame = (): boolean => globalThis.location?.href === ONETALK_CONSTANTS.BASE_URL;
