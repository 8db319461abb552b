import {getAuthLoadGeneration, shouldSuppressUnauthorizedRedirect} from '../session/loadGuards';
import {getGlobalAuthTokenStorage} from '../storage/instances';
import {supabaseBaseAddress} from './addresses';
import {getCachedDeviceInfoHeaders} from './deviceInfo';
import {SESSION_REFUSED_TEXT} from './failureText';

/** What the app does when a call finds no valid session, such as opening the sign-in screen. `why` is for the user. */
export type UnauthorizedHandler = (why: string) => Promise<void>;

let unauthorizedHandler: UnauthorizedHandler | null = null;

export function setUnauthorizedHandler(handler: UnauthorizedHandler): void {
  unauthorizedHandler = handler;
}

/** Tells the app that a call had no valid session, unless one is just being put in place. */
export async function reportUnauthorized(why: string): Promise<void> {
  if (unauthorizedHandler && !shouldSuppressUnauthorizedRedirect()) await unauthorizedHandler(why);
}

/** The stored token as one call took it, and the state of the load guards at that moment. */
export interface TakenToken {
  token: string | null;
  generation: number;
}

export async function takeStoredToken(): Promise<TakenToken> {
  const generation = getAuthLoadGeneration();
  return {token: await getGlobalAuthTokenStorage().getAccessToken(), generation};
}

/** Ends the session that the backend refused. One begun since the call went out stays, and nobody is told. */
export async function endRefusedSession({token, generation}: TakenToken): Promise<void> {
  const tokens = getGlobalAuthTokenStorage();
  if (token) await tokens.clearAuthDataOf(token);
  if (getAuthLoadGeneration() !== generation || (await tokens.getAccessToken())) return;
  await reportUnauthorized(SESSION_REFUSED_TEXT);
}

/** Whether the stored session can still be relied on; refreshes it where a way to do so is registered. */
export async function checkAndHandleToken(): Promise<boolean> {
  const tokens = getGlobalAuthTokenStorage();
  if (!(await tokens.checkAuthStatus())) return false;
  // Asked first, since it costs nothing while the other reads the device store.
  if (!tokens.hasTokenRefreshCallback() || !(await tokens.isTokenExpiringSoon())) return true;
  console.debug('Token needs refresh, attempting refresh...');
  try {
    if (await tokens.refreshTokenIfNeeded()) {
      console.debug('Token refresh successful');
      return true;
    }
    console.error('Failed to refresh token');
  } catch (failure) {
    console.error('Failed to refresh token:', failure);
  }
  await tokens.clearAuthData();
  return false;
}

export const clearTokenStorage = (): Promise<void> => getGlobalAuthTokenStorage().clearAuthData();
export const clearAuthTokens = clearTokenStorage;
export const isTokenExpired = (): Promise<boolean> => getGlobalAuthTokenStorage().isTokenExpired();
export const isTokenExpiringSoon = (): Promise<boolean> => getGlobalAuthTokenStorage().isTokenExpiringSoon();

interface TokenRecord {
  sb_access_token: string;
  sb_refresh_token: string;
  sb_user_id: string;
  sb_expires_at: string | number | Date;
}

/** For code around the app. */
export function updateTokenStorage(record: TokenRecord): Promise<void> {
  return getGlobalAuthTokenStorage().setAllAuthData({
    accessToken: record.sb_access_token,
    refreshToken: record.sb_refresh_token,
    userId: record.sb_user_id,
    expiresAt: new Date(record.sb_expires_at),
  });
}

/** Asks the sign-in service for a new session in exchange for the stored refresh token. */
export async function refreshToken(): Promise<unknown> {
  const token = await getGlobalAuthTokenStorage().getRefreshToken();
  if (!token) throw new Error('No refresh token available');
  const headers = {'Content-Type': 'application/json', ...(await getCachedDeviceInfoHeaders())};
  const address = `${supabaseBaseAddress}/token/refresh?refresh_token=${encodeURIComponent(token)}`;
  const reply = await fetch(address, {headers});
  if (!reply.ok) throw new Error('Failed to refresh token');
  return reply.json();
}
