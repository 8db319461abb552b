import {isDesktopShell} from '@/core/platform';
import {getSupabaseClient} from '@/core/request/signInService';
import {TERMS_TEXT} from '@/state/login/form';
import {useLoginContext} from '@/state/login/LoginProvider';
import {findOAuthWindow} from '@/state/login/wechat';
import {returnAddress} from './signInAddress';

/** Has WeChat ask the user: in a window of the desktop shell, or by leaving this page for it. */
export function useWechatLogin(): () => Promise<void> {
  const agreedToTerms = useLoginContext(login => login.agreedToTerms);
  const setShowError = useLoginContext(login => login.setShowError);
  const showFailure = useLoginContext(login => login.showFailure);
  const handleOAuthResult = useLoginContext(login => login.handleOAuthResult);

  function fail(text: string, reason?: unknown) {
    console.warn('[LoginPage]', text, reason ?? '');
    showFailure(text);
  }

  async function askInWindow(url: string) {
    const openWindow = findOAuthWindow();
    if (!openWindow) throw new Error('The shell opens no sign-in window');
    const {success, data, error} = await openWindow(url, returnAddress());
    if (success && data?.accessToken) {
      await handleOAuthResult(data.accessToken, data.refreshToken ?? '', data.expiresAt);
    } else fail(error === 'user_cancelled' ? '用户取消登录' : '微信登录失败，请重试', error);
  }

  return async function handleWechatLogin() {
    console.log('[LoginPage] handleWechatLogin');
    if (!agreedToTerms) return showFailure(TERMS_TEXT);
    setShowError(false);
    try {
      const {url, error} = await getSupabaseClient().startOAuth('wechat', returnAddress());
      if (error) fail('微信登录失败，请稍后重试', error);
      else if (!url) fail('微信登录失败，无法获取授权链接');
      else if (isDesktopShell()) await askInWindow(url);
      else window.location.assign(url);
    } catch (failure) {
      fail('微信登录时发生错误，请重试', failure);
    }
  };
}
