import {
  bindAccount,
  convertSessionToAuthData,
  loginWithJVerification,
  loginWithOtp,
  sendBindOtp,
  sendOtp,
  signIn,
  type AuthResult,
} from '@/api/auth';
import {activateInvitationCode} from '@/api/invitationCodes';
import {ROUTES} from '@/core/constants';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {MOBILE_ROUTES, type MobileRouteName} from '@/workspace/mobileRoutes';
import type {MobileNavigation} from '@/workspace/navigate';
import {
  BLANK_FORM,
  contactError,
  contactOf,
  COUNTRY_CODE,
  isBindingMethod,
  isEmailMethod,
  isReviewAccount,
  validateEmail,
  validatePhone,
} from './contact';
import type {LoginContext, SignInMembers} from './LoginContext';
import {commitLoginSession, finishLoginNavigation, type LoginSurroundings} from './session';

export interface LoginAccess {
  get(): LoginContext;
  set(changes: Partial<LoginContext>): void;
  around(): LoginSurroundings;
}

const CODE_LENGTH = 6;
const RESEND_SECONDS = 60;

const SEND_FAILED = '发送验证码失败';
const SEND_BROKE = '发送验证码时发生错误，请重试';
const SIGN_IN_BROKE = '登录时发生错误，请稍后重试';

export function createSignInMembers({get, set, around}: LoginAccess): SignInMembers {
  const showFailure = (errorMessage: string) => set({showError: true, errorMessage});
  const hideFailure = () => set({showError: false});

  function openScreen(navigation: MobileNavigation | undefined, name: MobileRouteName, path: string) {
    navigation?.navigate(name);
    if (around().isMobileWeb) around().openPath(path);
  }

  let countdownTimer: ReturnType<typeof setTimeout> | undefined;
  function setOtpCountdown(otpCountdown: number) {
    clearTimeout(countdownTimer);
    set({otpCountdown});
    if (otpCountdown > 0) countdownTimer = setTimeout(() => setOtpCountdown(otpCountdown - 1), 1000);
  }

  /** Requests a code for the form's address and gives the text of a refusal. */
  async function requestCode(refusedText: string): Promise<string | undefined> {
    const {loginMethod, loginForm} = get();
    const contact = contactOf(loginMethod, loginForm);
    hideFailure();
    set({isSendingOtp: true});
    try {
      const {success, error} = isBindingMethod(loginMethod)
        ? await sendBindOtp(contact, around().session)
        : await sendOtp(contact);
      if (!success) return error || refusedText;
      setOtpCountdown(RESEND_SECONDS);
      return undefined;
    } catch (failure) {
      console.error('Send OTP error:', failure);
      return SEND_BROKE;
    } finally {
      set({isSendingOtp: false});
    }
  }

  async function enterApp({authData}: AuthResult, navigation?: MobileNavigation): Promise<boolean> {
    const session = convertSessionToAuthData(authData);
    if (!session) {
      showFailure(SIGN_IN_BROKE);
      return false;
    }
    await commitLoginSession(around(), session);
    await finishLoginNavigation(around());
    navigation?.reset({index: 0, routes: [{name: 'MainTabs'}]});
    set({loginForm: BLANK_FORM});
    return true;
  }

  // A retyped digit sends the sign-in again while the first is under way. The first one that
  // goes through ends them all: its code is used up, so the others can only be refused.
  let latestAttempt = 0;
  let settledAttempts = 0;

  return {
    loginMethod: 'phone',
    setLoginMethod: loginMethod => set({loginMethod}),
    countryCode: COUNTRY_CODE,
    loginForm: BLANK_FORM,
    setLoginForm: loginForm => set({loginForm}),
    agreedToTerms: false,
    setAgreedToTerms: agreedToTerms => set({agreedToTerms}),
    showError: false,
    setShowError: showError => set({showError}),
    errorMessage: '',
    setErrorMessage: errorMessage => set({errorMessage}),
    otpCountdown: 0,
    setOtpCountdown,
    isSendingOtp: false,
    setIsSendingOtp: isSendingOtp => set({isSendingOtp}),
    isSigningIn: false,
    validateEmail,
    validatePhone,

    async handleMobileNextStep(navigation) {
      const {loginMethod, loginForm} = get();
      const openCodeScreen = () => openScreen(navigation, MOBILE_ROUTES.OTP_CODE, ROUTES.OTP_CODE);
      if (isReviewAccount(loginForm.email)) {
        openCodeScreen();
        return undefined;
      }
      const invalid = contactError(loginMethod, loginForm);
      if (invalid) {
        showFailure(invalid);
        return invalid;
      }
      const refusal = await requestCode(SEND_FAILED);
      if (refusal) {
        showFailure(refusal);
        return refusal === SEND_BROKE ? SEND_BROKE : SEND_FAILED;
      }
      openCodeScreen();
      return undefined;
    },

    async handleSendOtp() {
      const {loginMethod, loginForm} = get();
      if (!loginForm.email && !loginForm.phone) {
        showFailure(isEmailMethod(loginMethod) ? '请输入邮箱地址' : '请输入手机号码');
        return;
      }
      const failure =
        contactError(loginMethod, loginForm) ?? (await requestCode('发送验证码失败, 请稍后重试'));
      if (failure) showFailure(failure);
    },

    async handleLogin(code, navigation) {
      const {agreedToTerms, loginMethod, loginForm} = get();
      if (!agreedToTerms) {
        showFailure('请同意用户协议和隐私政策');
        return;
      }
      const token = code || loginForm.otpCode;
      if ((!loginForm.email && !loginForm.phone) || !token) {
        showFailure('请填写邮箱/手机号和验证码');
        return;
      }
      const invalid = contactError(loginMethod, loginForm);
      if (invalid) {
        showFailure(invalid);
        return;
      }
      hideFailure();
      const isReview = isReviewAccount(loginForm.email);
      if (!isReview && token.length !== CODE_LENGTH) return;

      latestAttempt += 1;
      const attempt = latestAttempt;
      set({isSigningIn: true});
      try {
        const contact = contactOf(loginMethod, loginForm);
        const {type: _type, ...account} = contact;
        const result = isReview
          ? await signIn({...account, password: token})
          : await loginWithOtp({...contact, token});
        if (attempt <= settledAttempts) return;
        if (result.success && result.authData && result.user) {
          settledAttempts = latestAttempt;
          await enterApp(result, navigation);
        } else if (attempt === latestAttempt) {
          console.warn('Login failed:', result.errorCode);
          showFailure(result.error || '登录失败');
        }
      } catch (failure) {
        console.error('Login error:', failure);
        showFailure(SIGN_IN_BROKE);
      } finally {
        if (attempt === latestAttempt) set({isSigningIn: false});
      }
    },

    async handleLoginJVerify(token, navigation) {
      if (!token) {
        showFailure('请输入正确的token');
        return undefined;
      }
      hideFailure();
      try {
        const result = await loginWithJVerification({token});
        // Shown in the form that takes over when the carrier's word does not suffice.
        const phone = (result.user?.phone ?? '').replace(/^86/, '');
        set({loginForm: {...get().loginForm, phone}});
        if (result.success && result.authData && result.user) return await enterApp(result, navigation);
        console.warn('Login failed:', result.errorCode);
      } catch (failure) {
        console.error('Login error:', failure);
      }
      showFailure(SIGN_IN_BROKE);
      return false;
    },

    async hanldeMobileBindNextStep(navigation) {
      const {loginMethod, loginForm} = get();
      const failure = contactError(loginMethod, loginForm) ?? (await requestCode(SEND_FAILED));
      if (failure) showFailure(failure);
      else openScreen(navigation, MOBILE_ROUTES.OTP_CODE, ROUTES.OTP_CODE);
    },

    async handleMobileBindEmailOrPhone(navigation, otp) {
      const {loginMethod, loginForm} = get();
      set({isSigningIn: true});
      try {
        // The reply's session is left alone: the signed-in one stays valid.
        const {success, error} = await bindAccount(
          {...contactOf(loginMethod, loginForm), otp},
          around().session,
        );
        if (!success) {
          showFailure(error || '绑定手机号失败');
          return null;
        }
        setOtpCountdown(0);
        emitCrossPlatformEvent('login:bindPhone', {});
        openScreen(navigation, MOBILE_ROUTES.CHAT.LIST, ROUTES.CHAT);
      } catch (failure) {
        console.error('Bind phone error:', failure);
        showFailure('绑定手机号失败，请重试');
      } finally {
        set({isSigningIn: false});
      }
      return undefined;
    },

    async handleActivateAccount(code, navigation) {
      const invitationCode = code || get().loginForm.invitation_code;
      if (invitationCode.length < CODE_LENGTH) {
        showFailure('请输入邀请码');
        return;
      }
      const {success, error} = await activateInvitationCode(invitationCode);
      if (success) {
        set({loginForm: BLANK_FORM, showError: false, errorMessage: ''});
        navigation?.reset({index: 0, routes: [{name: around().session ? 'MainTabs' : 'Login'}]});
      } else if (error) showFailure(error);
    },
  };
}
