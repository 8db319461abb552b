import {convertSessionToAuthData, type AuthResult} from '@/api/auth';
import {ROUTES} from '@/core/constants';
import type {AuthData} from '@/core/session/types';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {openScreen, showFailure, type LoginAccess} from './loginAccess';

export const SIGN_IN_BROKE = '登录时发生错误，请稍后重试';

/** Lets every store start its loads before a screen asks for them. */
const HEAD_START_MS = 1100;

const SIGN_IN_PATHS: ReadonlySet<string> = new Set([
  ROUTES.LOGIN,
  ROUTES.LOGIN_FORM,
  ROUTES.OTP_CODE,
  ROUTES.INVITATION_CODE,
]);

/** Stores a session and opens the chats. Fails when the session cannot be stored. */
export async function enterApp(
  {get, around}: LoginAccess,
  session: AuthData,
  navigation?: MobileNavigation,
): Promise<void> {
  await around().setSession(session);
  await new Promise<void>(resolve => setTimeout(resolve, HEAD_START_MS));
  if (navigation) navigation.reset({index: 0, routes: [{name: 'MainTabs'}]});
  // The guard may have led the user in already, and the user may have gone on from there.
  else if (SIGN_IN_PATHS.has(around().currentPath())) around().openPath(ROUTES.CHAT, {replace: true});
  get().setDesktopLoginStep('emailPhone');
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
  if (await access.get().checkRegistrationApproved()) await enterApp(access, session, navigation);
  else {
    access.held.authDataTemp = session;
    openScreen(access, navigation, DESTINATIONS.invitationCode);
  }
  return true;
}
