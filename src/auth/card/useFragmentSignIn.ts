import {useEffect, useEffectEvent, useState} from 'react';
import {AUTH_CONFIG} from '@/core/constants';
import {parseAuthenticatedWebHash, type HandOver} from '@/core/webSite';
import {isPureWeb} from '@/core/platform';
import {useAuthContext} from '@/core/session/AuthProvider';
import {setAuthSessionHydrating} from '@/core/session/loadGuards';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {mishapText} from '@/state/login/enterApp';
import {useLoginContext} from '@/state/login/LoginProvider';
import {OAUTH_FAILED} from '@/state/login/oauth';
import {dropFragment} from './signInAddress';

/**
 * Takes the session that the address brings: from the phone's hand-over link, or back from WeChat. A fragment is
 * dropped as soon as it is read, so none is handled twice and no failure leaves tokens in sight.
 * Tells whether a hand-over is under way.
 */
export function useFragmentSignIn(): boolean {
  const setAuthData = useAuthContext(auth => auth.setAuthData);
  const openPath = useSimpleNavigation(router => router.navigate);
  const handleOAuthResult = useLoginContext(login => login.handleOAuthResult);
  const admitLinkedAccount = useLoginContext(login => login.admitLinkedAccount);
  const showFailure = useLoginContext(login => login.showFailure);
  // Known at the first drawing, so that whoever comes to pay sees no sign-in screen flash by.
  const [isHandingOver, setIsHandingOver] = useState(
    () => parseAuthenticatedWebHash(window.location.hash) !== null,
  );

  /** Whoever is signed in goes on, and a visitor is led back to this page. */
  function giveUp(why: string) {
    showToast(why, 'error');
    openPath(AUTH_CONFIG.redirectAfterLogin, {replace: true});
  }

  async function handleAuthBridgeCallback({authData, redirectPath}: HandOver) {
    setIsHandingOver(true);
    setAuthSessionHydrating(true);
    try {
      dropFragment();
      const tellWhoIsIn = await admitLinkedAccount(authData);
      // Whoever signs out where the link was made cannot reach this browser, so it is not left signed in.
      if (tellWhoIsIn) await setAuthData(authData, true);
      tellWhoIsIn?.();
      // The link leads on in its own account alone: there may be something to pay.
      const isInAccount = (await getGlobalAuthTokenStorage().getUserId()) === authData.userId;
      openPath(AUTH_CONFIG.redirectAfterLogin, {replace: true});
      // The router stays there for a path that it doesn't know.
      if (isInAccount) openPath(redirectPath, {replace: true});
    } catch (failure) {
      console.error('[LoginPage] The handed-over session was not taken:', failure);
      giveUp(mishapText(failure, OAUTH_FAILED));
    }
    setAuthSessionHydrating(false);
    setIsHandingOver(false);
  }

  async function takeProviderTokens(accessToken: string, values: URLSearchParams) {
    // Whoever is signed in stays on this page until he has been asked.
    setAuthSessionHydrating(true);
    await handleOAuthResult(accessToken, values.get('refresh_token') ?? '', values.get('expires_at'));
    setAuthSessionHydrating(false);
  }

  function handleOAuthCallback(values: URLSearchParams) {
    const accessToken = values.get('access_token');
    if (accessToken) {
      dropFragment();
      void takeProviderTokens(accessToken, values);
    } else if (values.has('error')) {
      dropFragment();
      showFailure(values.get('error') === 'access_denied' ? '用户取消登录' : '微信登录失败，请重试');
    }
  }

  const readFragment = useEffectEvent(() => {
    const {hash} = window.location;
    const handOver = parseAuthenticatedWebHash(hash);
    if (handOver) void handleAuthBridgeCallback(handOver);
    else if (hash.startsWith('#auth_data')) {
      dropFragment();
      giveUp('登录链接不完整，请在手机上重新打开');
    } else if (isPureWeb()) handleOAuthCallback(new URLSearchParams(hash.slice(1)));
  });

  useEffect(() => {
    const listener = () => readFragment();
    listener();
    window.addEventListener('hashchange', listener);
    return () => window.removeEventListener('hashchange', listener);
  }, []);

  return isHandingOver;
}
