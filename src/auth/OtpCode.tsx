import {ROUTES} from '@/core/constants';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoBack} from '@/navigation/useGoBack';
import {isBindingMethod} from '@/state/login/contact';
import {useLoginContext} from '@/state/login/LoginProvider';
import {CodeEntry} from './CodeEntry';
import {SignInPage} from './SignInPage';
import {useDueStep} from './useDueStep';
import {useLeaving} from './useLeaving';

/** The screen for the code that signs in, or that binds a number or an address. */
export function OtpCode({navigation}: {navigation?: MobileNavigation}) {
  const goBack = useGoBack(navigation);
  const login = useLoginContext();

  useDueStep(navigation, true);

  function submit(code: string) {
    if (isBindingMethod(login.loginMethod)) void login.handleMobileBindEmailOrPhone(navigation, code);
    else void login.handleLogin(code, navigation);
  }

  function clear() {
    login.leaveScreen();
    login.changeLoginForm({otpCode: ''});
  }
  useLeaving(navigation, clear);

  function handleMobileBackToEmailPhone() {
    goBack(ROUTES.LOGIN_FORM);
    clear();
  }

  return (
    <SignInPage onBack={handleMobileBackToEmailPhone}>
      <CodeEntry contactSize={24} onComplete={submit} />
    </SignInPage>
  );
}
