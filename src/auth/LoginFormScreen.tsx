import {useState} from 'react';
import {showToast} from '@/core/toast';
import type {MobileNavigation} from '@/navigation/navigate';
import {useLoginContext} from '@/state/login/LoginProvider';
import {JVerificationLogin} from './JVerificationLogin';
import {LoginForm} from './LoginForm';
import {useLeaving} from './useLeaving';

/** Tries one-tap sign-in first where the user chose the phone; the form stands in for the rest of the visit. */
export function LoginFormScreen({navigation}: {navigation: MobileNavigation}) {
  const loginMethod = useLoginContext(login => login.loginMethod);
  const handleLoginJVerify = useLoginContext(login => login.handleLoginJVerify);
  const leaveScreen = useLoginContext(login => login.leaveScreen);
  const [isOneTap, setIsOneTap] = useState(loginMethod === 'phone');
  useLeaving(navigation, leaveScreen);

  if (loginMethod !== 'phone' || !isOneTap) return <LoginForm navigation={navigation} />;

  async function exchangeToken(token: string) {
    try {
      if (await handleLoginJVerify(token, navigation)) return;
    } catch (failure) {
      console.error('[LoginFormScreen] 一键登录处理失败:', failure);
    }
    setIsOneTap(false);
    showToast('登录失败，请尝试其他登录方式');
  }

  return (
    <JVerificationLogin
      onSuccess={token => void exchangeToken(token)}
      onFallback={() => {
        console.log('[LoginFormScreen] 回退到传统登录表单');
        setIsOneTap(false);
      }}
      onCancel={() => {
        console.log('[LoginFormScreen] 用户取消一键登录');
        if (navigation.canGoBack()) navigation.goBack();
      }}
      onError={message => console.log('[LoginFormScreen] 一键登录错误:', message)}
    />
  );
}
