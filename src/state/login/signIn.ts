import {loginWithJVerification, loginWithOtp, signIn, type AuthResult} from '@/api/auth';
import {activateInvitationCode} from '@/api/invitationCodes';
import {ROUTES} from '@/core/constants';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {refusalText} from '@/core/request/failureText';
import {DESTINATIONS} from '@/navigation/destinations';
import {bindContact} from './accountChanges';
import {createAttempts} from './attempts';
import {contactError, contactOf, isReviewAccount} from './contact';
import {acceptSignIn, enterApp, mishapText} from './enterApp';
import {TERMS_TEXT} from './form';
import {hideFailure, leadOn, openScreen, showFailure, type LoginAccess} from './loginAccess';
import type {LoginContext, SignInMembers} from './LoginContext';

const CODE_LENGTH = 6;

/** What keeps a code from being sent, or nothing. */
function signInProblem({agreedToTerms, loginMethod, loginForm}: LoginContext, code: string) {
  if (!agreedToTerms) return TERMS_TEXT;
  if ((!loginForm.email && !loginForm.phone) || !code) return '请填写邮箱/手机号和验证码';
  return contactError(loginMethod, loginForm);
}

function exchangeCode({loginMethod, loginForm}: LoginContext, code: string): Promise<AuthResult> {
  if (isReviewAccount(loginForm.email)) return signIn({email: loginForm.email, password: code});
  return loginWithOtp({...contactOf(loginMethod, loginForm), token: code});
}

export function createSignInMembers(access: LoginAccess): SignInMembers {
  const {get, set, around, held} = access;
  const startAttempt = createAttempts();
  let isEntering = false;

  return {
    isSigningIn: false,

    async handleLogin(typedCode, navigation) {
      // The code is used up: sent again while the app opens, it could only be refused.
      if (isEntering || leadOn(access, navigation)) return;
      const code = typedCode || get().loginForm.otpCode;
      const problem = signInProblem(get(), code);
      if (problem) {
        showFailure(access, problem);
        return;
      }
      hideFailure(access);
      // A code is always of one length. A reviewer's password is the backend's to judge.
      if (code.length !== CODE_LENGTH && !isReviewAccount(get().loginForm.email)) return;

      const attempt = startAttempt();
      const {screensLeft} = get();
      set({isSigningIn: true});
      try {
        const result = await exchangeCode(get(), code);
        if (result.success) set({codeSent: undefined});
        if (!attempt.counts() || get().screensLeft !== screensLeft) return;
        if (result.success) {
          attempt.settle();
          isEntering = true;
          await acceptSignIn(access, result, navigation).finally(() => (isEntering = false));
        } else {
          console.log('Login failed:', result.error);
          if (attempt.isLatest()) showFailure(access, refusalText(result.error, '登录失败'));
          // The code may be used up, and another one is not to be waited for.
          if (result.noAnswer) get().setOtpCountdown(0);
        }
      } catch (failure) {
        console.error('Login error:', failure);
        showFailure(access, mishapText(failure));
      } finally {
        if (attempt.isLatest()) set({isSigningIn: false});
      }
    },

    async handleLoginJVerify(token, navigation) {
      if (!token) {
        showFailure(access, '请输入正确的token');
        return undefined;
      }
      hideFailure(access);
      const {screensLeft} = get();
      let mishap: unknown;
      try {
        const result = await loginWithJVerification({token});
        if (get().screensLeft !== screensLeft) return true;
        // Shown in the form that takes over when the carrier's word does not suffice.
        const phone = (result.user?.phone ?? '').replace(/^86/, '');
        set({loginForm: {...get().loginForm, phone}});
        if (result.success) return await acceptSignIn(access, result, navigation);
        console.log('Login failed:', result.error);
      } catch (failure) {
        mishap = failure;
        console.error('Login error:', failure);
      }
      showFailure(access, mishapText(mishap));
      return false;
    },

    async handleMobileBindEmailOrPhone(navigation, otp) {
      const {loginMethod, loginForm, setOtpCountdown, screensLeft} = get();
      const attempt = startAttempt();
      set({isSigningIn: true});
      const {success, error} = await bindContact(
        {...contactOf(loginMethod, loginForm), otp},
        around().session,
      );
      if (attempt.isLatest()) set({isSigningIn: false});
      if (!attempt.counts()) return undefined;
      const isLeft = get().screensLeft !== screensLeft;
      if (!success) {
        if (attempt.isLatest() && !isLeft) showFailure(access, refusalText(error, '绑定手机号失败'));
        return null;
      }
      attempt.settle();
      set({codeSent: undefined});
      setOtpCountdown(0);
      emitCrossPlatformEvent('login:bindPhone', {});
      if (isLeft) return undefined;
      hideFailure(access);
      openScreen(access, navigation, DESTINATIONS.chatList);
      return undefined;
    },

    checkRegistrationApproved: () => Promise.resolve(true),

    async handleActivateAccount(typedCode, navigation) {
      const code = typedCode || get().loginForm.invitation_code;
      if (code.length < CODE_LENGTH) {
        showFailure(access, '请输入邀请码');
        return;
      }
      const pending = held.authDataTemp;
      // Somebody who came by the page's address alone. A code activates an account, and there is none yet.
      if (!pending && !around().session) {
        showFailure(access, '请先登录，再输入邀请码');
        return;
      }
      const {success, error} = await activateInvitationCode(code, pending?.accessToken);
      if (!success) {
        if (error) showFailure(access, error);
        return;
      }
      if (pending) await enterApp(access, pending, navigation);
      else if (navigation)
        navigation.reset({index: 0, routes: [{name: around().session ? 'MainTabs' : 'Login'}]});
      else around().openPath(around().session ? ROUTES.CHAT : ROUTES.LOGIN, {replace: true});
      held.authDataTemp = null;
      get().setDesktopLoginStep('emailPhone');
      set({oauthLogin: false, showError: false, errorMessage: ''});
    },
  };
}
