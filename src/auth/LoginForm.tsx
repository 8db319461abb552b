import {StyleSheet, Text} from 'react-native';
import {ROUTES} from '@/core/constants';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoBack} from '@/navigation/useGoBack';
import {useIsInFront} from '@/navigation/useIsInFront';
import {isBindingMethod, isEmailMethod} from '@/state/login/contact';
import {TERMS_TEXT} from '@/state/login/form';
import {useLoginContext} from '@/state/login/LoginProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {AgreedToTerms} from './AgreedToTerms';
import {EMAIL_FIELD, PHONE_FIELD} from './contactFields';
import {SignInPage} from './SignInPage';
import {useDueStep} from './useDueStep';
import {useFigtree} from './useFigtree';
import {useLeaving} from './useLeaving';

const TITLES = {
  phone: '手机号登录',
  email: '邮箱登录',
  'bind-phone': '输入手机号',
  'bind-email': '邮箱登录',
} as const;

/** Takes the number or address that the code is sent to. */
export function LoginForm({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const goBack = useGoBack(navigation);
  const login = useLoginContext();
  const isInFront = useIsInFront();
  const {loginMethod, loginForm, isSendingOtp} = login;
  const isEmail = isEmailMethod(loginMethod);
  const {field, ...input} = isEmail ? EMAIL_FIELD : PHONE_FIELD;
  const isBinding = isBindingMethod(loginMethod);

  function clear() {
    login.leaveScreen();
    login.changeLoginForm({email: ''});
  }
  // In a browser the way on to the code leaves this screen too, and the address is needed there.
  useLeaving(navigation, navigation ? clear : login.leaveScreen);
  useDueStep(navigation, false);
  useFigtree();

  function handleMobileBackToInitial() {
    login.setMobileLoginStep('initial');
    goBack(ROUTES.LOGIN);
    clear();
  }

  const isEmpty = !loginForm.email && !loginForm.phone;
  const hasAgreed = isBinding || login.agreedToTerms;
  const isBlocked = isEmpty || !hasAgreed || isSendingOtp;
  const goOn = () =>
    isBinding ? login.hanldeMobileBindNextStep(navigation) : login.handleMobileNextStep(navigation);

  return (
    <SignInPage onBack={handleMobileBackToInitial}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        {TITLES[loginMethod]}
      </Text>
      <GeneralInput
        {...input}
        autoFocus
        autoCorrect={false}
        value={loginForm[field]}
        onChangeText={text => login.changeLoginForm({[field]: text})}
        // The code screen above it shows the same line.
        showError={login.showError && isInFront}
        errorMessage={login.errorMessage || (isEmail ? '请输入有效的邮箱地址' : '请输入有效的手机号')}
        returnKeyType="next"
        onSubmitEditing={() => {
          if (!isBlocked) void goOn();
          else if (!isEmpty && !hasAgreed) login.showFailure(TERMS_TEXT);
        }}
      />
      {!isBinding && <AgreedToTerms navigation={navigation} />}
      <NextStepButton disabled={isBlocked} loading={isSendingOtp} onPress={goOn} />
    </SignInPage>
  );
}

const styles = StyleSheet.create({
  title: {fontSize: 24, lineHeight: 32, fontWeight: 'bold', textAlign: 'center', marginBottom: 8},
});
