import {useState} from 'react';
import {showToast} from '@/core/toast';
import type {MobileNavigation} from '@/navigation/navigate';
import {JVerificationLogin} from './JVerificationLogin';
import {LoginForm} from './LoginForm';
import {useLoginContext} from '@/state/login/LoginProvider';

/** Tries one-tap sign-in first where the user chose the phone; the form stands in for the rest of the visit. */
export function LoginFormScreen({navigation}: {navigation: MobileNavigation}) {
  const loginMethod = useLoginContext(login => login.loginMethod);
  const handleLoginJVerify = useLoginContext(login => login.handleLoginJVerify);
  const [isOneTap, setIsOneTap] = useState(loginMethod === 'phone');

  if (loginMethod !== 'phone' || !isOneTap) return <LoginForm navigation={navigation} />;

  async function exchangeToken(token: string) {
    if (await handleLoginJVerify(token, navigation)) return;
    setIsOneTap(false);
    showToast('登录失败，请尝试其他登录方式');
  }

  return (
    <JVerificationLogin
      onSuccess={token => void exchangeToken(token)}
      onFallback={() => setIsOneTap(false)}
      onCancel={() => {
        if (navigation.canGoBack()) navigation.goBack();
      }}
    />
  );
}
