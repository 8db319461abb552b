import {convertSessionToAuthData, type AuthResult} from '@/api/auth';
import type {MobileNavigation} from '@/navigation/navigate';
import {BLANK_FORM} from './contact';
import {showFailure, type LoginAccess} from './loginAccess';

export const SIGN_IN_BROKE = '登录时发生错误，请稍后重试';

const wait = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms));

/**
 * Stores the session of a successful sign-in and opens the tabs. The pause between the two
 * lets every store start its loads before a screen asks for them.
 */
export async function enterApp(
  access: LoginAccess,
  {authData}: AuthResult,
  navigation?: MobileNavigation,
): Promise<boolean> {
  const session = convertSessionToAuthData(authData);
  if (!session) {
    showFailure(access, SIGN_IN_BROKE);
    return false;
  }
  await access.around().setSession(session);
  await wait(1100);
  const {isMobileWeb, openPath} = access.around();
  if (isMobileWeb) openPath('/chat');
  navigation?.reset({index: 0, routes: [{name: 'MainTabs'}]});
  access.set({loginForm: BLANK_FORM});
  return true;
}
