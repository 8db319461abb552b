import {send} from '@/api/send';
import {ROUTES} from '@/core/constants';
import {getSupabaseClient, type HostedUser} from '@/core/request/signInService';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import {CLOCK_AHEAD, enterApp, isOver, mishapText} from './enterApp';
import {leadOn, showFailure, type LoginAccess} from './loginAccess';
import type {OAuthMembers} from './LoginContext';

export const OAUTH_FAILED = '登录失败，请稍后重试';

function accountOf({id, email, user_metadata: named}: HostedUser) {
  return {
    user_id: id,
    nickname: named?.name || named?.full_name || named?.preferred_username || id,
    email: email || named?.email || undefined,
  };
}

function expiryOf(seconds: string | number | null | undefined): Date {
  const ms = Number.parseInt(String(seconds), 10) * 1000;
  return Number.isNaN(ms) ? new Date() : new Date(ms);
}

export function createOAuthMembers(access: LoginAccess): OAuthMembers {
  const {get, set} = access;

  /** Whoever is signed in goes back to his chats. There, and on a narrow start screen, no error line shows. */
  function fail(why: string) {
    if (leadOn(access, undefined) || access.around().isCompact) showToast(why, 'error');
    else showFailure(access, why);
  }

  /** The session is the hosted service's. The backend only has to know its user. */
  async function completeOAuthLogin(user: HostedUser, session: AuthData, tellWhoIsIn: () => void) {
    try {
      const {data, error} = await send<{success?: boolean}>({
        method: 'POST',
        path: '/auth/login-oauth',
        body: accountOf(user),
        isPublic: true,
      });
      if (error) throw new Error(error);
      if (data?.success) {
        await enterApp(access, session);
        tellWhoIsIn();
      } else {
        fail(OAUTH_FAILED);
        showToast(OAUTH_FAILED, 'info');
      }
    } catch (failure) {
      console.error('Complete OAuth login error:', failure);
      fail(mishapText(failure, OAUTH_FAILED));
    }
  }

  return {
    oauthLogin: false,
    setOauthLogin: oauthLogin => set({oauthLogin}),

    async handleOAuthResult(accessToken, refreshToken, expiresAt) {
      set({isSigningIn: true});
      try {
        const {user, error} = await getSupabaseClient().getUser(accessToken);
        if (!user) throw new Error(error);
        const session = {accessToken, refreshToken, userId: user.id, expiresAt: expiryOf(expiresAt)};
        if (isOver(session)) fail(CLOCK_AHEAD);
        else {
          const tellWhoIsIn = await get().admitLinkedAccount(session, accountOf(user).nickname);
          if (tellWhoIsIn) await completeOAuthLogin(user, session, tellWhoIsIn);
          else access.around().openPath(ROUTES.CHAT, {replace: true});
        }
        get().setDesktopLoginStep('emailPhone');
        set({oauthLogin: false});
      } catch (failure) {
        console.error('[LoginPage] OAuth result handling error:', failure);
        fail(OAUTH_FAILED);
      }
      set({isSigningIn: false});
    },
  };
}
