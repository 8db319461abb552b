import {BLANK_FORM, COUNTRY_CODE, validateEmail, validatePhone} from './contact';
import type {LoginAccess} from './loginAccess';
import type {FormMembers} from './LoginContext';

export const TERMS_TEXT = '请同意用户协议和隐私政策';

export const createFormMembers = ({get, set}: LoginAccess): FormMembers => ({
  desktopLoginStep: 'emailPhone',
  setDesktopLoginStep: desktopLoginStep =>
    set({
      desktopLoginStep,
      loginForm: desktopLoginStep === 'otp' ? {...get().loginForm, otpCode: ''} : BLANK_FORM,
    }),
  mobileLoginStep: 'initial',
  setMobileLoginStep: mobileLoginStep => set({mobileLoginStep}),
  loginMethod: 'phone',
  setLoginMethod: loginMethod => set({loginMethod}),
  countryCode: COUNTRY_CODE,
  loginForm: BLANK_FORM,
  setLoginForm: loginForm => set({loginForm}),
  changeLoginForm: fields =>
    // The error was about the text that has just been changed.
    set({loginForm: {...get().loginForm, ...fields}, showError: false, errorMessage: ''}),
  agreedToTerms: false,
  setAgreedToTerms(agreedToTerms) {
    const isDone = agreedToTerms && get().errorMessage === TERMS_TEXT;
    set({agreedToTerms, ...(isDone && {showError: false, errorMessage: ''})});
  },
  showError: false,
  setShowError: showError => set({showError}),
  errorMessage: '',
  setErrorMessage: errorMessage => set({errorMessage}),
  showFailure: errorMessage => set({showError: true, errorMessage}),
  screensLeft: 0,
  leaveScreen: () =>
    set({
      screensLeft: get().screensLeft + 1,
      isSendingOtp: false,
      isSigningIn: false,
      showError: false,
      errorMessage: '',
    }),
  validateEmail,
  validatePhone,
});
