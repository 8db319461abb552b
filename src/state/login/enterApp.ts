import {convertSessionToAuthData, type AuthResult} from '@/api/auth';
import {ROUTES} from '@/core/constants';
import {pause} from '@/core/pause';
import {isPureWeb} from '@/core/platform';
import {isStorageError} from '@/core/storage/errors';
import {takeWantedPath} from '@/core/session/wantedPath';
import type {AuthData} from '@/core/session/types';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {openScreen, showFailure, type LoginAccess} from './loginAccess';

/** A session that is over as it comes would lead straight back to the sign-in. Only this device's clock can say so. */
export const isOver = ({expiresAt}: AuthData): boolean => expiresAt.getTime() < Date.now() - 60_000;
export const CLOCK_AHEAD = '本机时间不正确，无法登录。请校准系统时间后重试';

export const SIGN_IN_BROKE = '登录时发生错误，请稍后重试';

/** Why a sign-in failed on this side. A session that the device does not take comes no further by another try. */
export function mishapText(failure: unknown, otherwise = SIGN_IN_BROKE): string {
  if (!isStorageError(failure)) return otherwise;
  return isPureWeb()
    ? '无法保存登录信息，请允许浏览器保存本站数据'
    : '无法保存登录信息，请检查本机存储空间和写入权限';
}

// Together they let every store start its loads before a screen asks for them.
const AFTER_COMMIT_MS = 500;
const BEFORE_MOVE_MS = 600;

/** Where somebody is who is about to sign in. */
export const SIGN_IN_PATHS: ReadonlySet<string> = new Set([
  ROUTES.LOGIN,
  ROUTES.LOGIN_FORM,
  ROUTES.OTP_CODE,
  ROUTES.INVITATION_CODE,
]);

async function commitLoginSession({around}: LoginAccess, session: AuthData) {
  try {
    await around().setSession(session);
  } catch (failure) {
    console.error('Failed to set auth storage:', failure);
    throw failure;
  }
  await pause(AFTER_COMMIT_MS);
}

async function finishLoginNavigation({around}: LoginAccess, userId: string, navigation?: MobileNavigation) {
  await pause(BEFORE_MOVE_MS);
  if (navigation) navigation.reset({index: 0, routes: [{name: 'MainTabs'}]});
  // The guard may have led the user in already, and the user may have gone on from there.
  else if (SIGN_IN_PATHS.has(around().currentPath()))
    around().openPath(takeWantedPath(userId) ?? ROUTES.CHAT, {replace: true});
}

/** Stores a session and opens the chats. Fails when the session cannot be stored. */
export async function enterApp(
  access: LoginAccess,
  session: AuthData,
  navigation?: MobileNavigation,
): Promise<void> {
  await commitLoginSession(access, session);
  await finishLoginNavigation(access, session.userId, navigation);
  access.get().setDesktopLoginStep('emailPhone');
  // The code is used up, and nobody sees its seconds any more.
  access.set({codeSent: undefined});
  access.get().setOtpCountdown(0);
}

/** Goes on from a sign-in that the backend has accepted; false when its reply holds no session. */
export async function acceptSignIn(
  access: LoginAccess,
  {authData}: AuthResult,
  navigation?: MobileNavigation,
): Promise<boolean> {
  const session = convertSessionToAuthData(authData);
  if (!session) {
    showFailure(access, SIGN_IN_BROKE);
    return false;
  }
  if (isOver(session)) {
    showFailure(access, CLOCK_AHEAD);
    return false;
  }
  if (await access.get().checkRegistrationApproved()) await enterApp(access, session, navigation);
  else {
    access.held.authDataTemp = session;
    openScreen(access, navigation, DESTINATIONS.invitationCode);
  }
  return true;
}
