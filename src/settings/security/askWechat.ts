import {ROUTES} from '@/core/constants';
import {isDesktopShell} from '@/core/platform';
import {getSupabaseClient} from '@/core/request/signInService';
import {showToast} from '@/core/toast';
import {openAuthorisationWindow} from '@/device/browsing/authorisationWindow';
import {findOAuthWindow} from '@/state/login/wechat';
import {refuse} from '../steps';

/** A token; false when the user has been told why there is none; nothing when he closed the window. */
type Answer = string | false | undefined;

const returnAddress = () => location.origin + ROUTES.LOGIN;

async function authorisationAddress(): Promise<string | false> {
  const {url, error} = await getSupabaseClient().startOAuth('wechat', returnAddress());
  return (
    (!error && url) ||
    refuse('获取微信授权链接失败，请稍后重试', '[WeChat] No address to authorise at:', error)
  );
}

async function askInShell(): Promise<Answer> {
  const address = await authorisationAddress();
  if (!address) return false;
  const openWindow = findOAuthWindow();
  if (!openWindow) return refuse('桌面端环境异常');
  const {success, data, error} = await openWindow(address, returnAddress());
  if (!success) return refuse(error === 'user_cancelled' ? '用户取消绑定' : '微信授权失败，请重试');
  return data?.accessToken || refuse('获取微信授权信息失败');
}

async function askInBrowser(signal: AbortSignal): Promise<Answer> {
  // Before the first wait: only the press itself may open a window.
  const popup = openAuthorisationWindow();
  if (!popup) return refuse('浏览器拦截了授权窗口，请允许弹出窗口后重试');
  signal.addEventListener('abort', popup.close);
  try {
    const address = await authorisationAddress();
    if (!address) return false;
    showToast('请在弹出的窗口中完成微信授权', 'info');
    return await popup.authorise(address);
  } finally {
    signal.removeEventListener('abort', popup.close);
    popup.close();
  }
}

/** Has WeChat ask the user, in a window of its own, whose account to bind. */
export const askWechat = (signal: AbortSignal): Promise<Answer> =>
  isDesktopShell() ? askInShell() : askInBrowser(signal);
