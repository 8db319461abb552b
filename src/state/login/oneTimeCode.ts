import {sendOtp} from '@/api/auth';
import {refusalText} from '@/core/request/failureText';
import {DESTINATIONS} from '@/navigation/destinations';
import {requestBindingCode} from './boundElsewhere';
import {
  contactError,
  contactOf,
  isBindingMethod,
  isEmailMethod,
  isReviewAccount,
  readEmail,
  readPhone,
} from './contact';
import {hideFailure, leadOn, openScreen, showFailure, type LoginAccess} from './loginAccess';
import type {CodeMembers, LoginContext} from './LoginContext';

export const RESEND_SECONDS = 60;
const REFUSED = '发送验证码失败';

/** With the method: a code that was sent to bind a number does not sign anybody in. */
const addressOf = ({loginMethod, loginForm}: LoginContext) =>
  [loginMethod, ...Object.values(contactOf(loginMethod, loginForm))].join(' ');

export function createCodeMembers(access: LoginAccess): CodeMembers {
  const {get, set, around} = access;

  let tick: ReturnType<typeof setTimeout> | undefined;
  // By the clock: while the app sleeps, no timer runs.
  function countDownTo(end: number) {
    clearTimeout(tick);
    const leftMs = Math.max(0, end - Date.now());
    const otpCountdown = Math.ceil(leftMs / 1000);
    set({otpCountdown});
    if (otpCountdown > 0) tick = setTimeout(() => countDownTo(end), leftMs % 1000 || 1000);
  }
  const setOtpCountdown = (seconds: number) => countDownTo(Date.now() + seconds * 1000);

  /** Requests a code for the form's address. False when it is refused, or when nobody waits for it any more. */
  async function requestCode(fallback: string): Promise<boolean> {
    const {loginMethod, loginForm, screensLeft} = get();
    const contact = contactOf(loginMethod, loginForm);
    const sentTo = addressOf(get());
    hideFailure(access);
    set({isSendingOtp: true});
    const {success, error} = isBindingMethod(loginMethod)
      ? await requestBindingCode(contact, around().session)
      : await sendOtp(contact);
    if (success) set({codeSent: {to: sentTo, at: Date.now()}});
    else console.log('Send OTP error:', error);
    const now = get();
    if (now.screensLeft !== screensLeft) return false;
    set({isSendingOtp: false});
    // The user has gone on typing or changed the method: this outcome is about another address than the one on screen.
    if (addressOf(now) !== sentTo) return false;
    if (success) setOtpCountdown(RESEND_SECONDS);
    else showFailure(access, refusalText(error, fallback));
    return success;
  }

  /** Who has gone back and on again within the minute has his code already. */
  const hasFreshCode = () => get().otpCountdown > 0 && get().codeSent?.to === addressOf(get());

  /** The screens that follow show the address as it is read here. */
  function tidyForm() {
    const {loginForm} = get();
    const [email, phone] = [readEmail(loginForm.email), readPhone(loginForm.phone)];
    if (email !== loginForm.email || phone !== loginForm.phone)
      set({loginForm: {...loginForm, email, phone}});
  }

  /** Shows what is wrong with the address, if anything is. */
  function refuseAddress(): string | undefined {
    tidyForm();
    const {loginMethod, loginForm} = get();
    const problem = contactError(loginMethod, loginForm);
    if (problem) showFailure(access, problem);
    return problem;
  }

  return {
    otpCountdown: 0,
    setOtpCountdown,
    codeSent: undefined,
    isSendingOtp: false,
    setIsSendingOtp: isSendingOtp => set({isSendingOtp}),

    async handleMobileNextStep(navigation) {
      if (leadOn(access, navigation)) return undefined;
      tidyForm();
      if (!isReviewAccount(get().loginForm.email)) {
        const problem = refuseAddress();
        if (problem) return problem;
        if (!hasFreshCode() && !(await requestCode(REFUSED))) return REFUSED;
      }
      openScreen(access, navigation, DESTINATIONS.otpCode);
      return undefined;
    },

    async hanldeMobileBindNextStep(navigation) {
      if (!refuseAddress() && (hasFreshCode() || (await requestCode(REFUSED))))
        openScreen(access, navigation, DESTINATIONS.otpCode);
    },

    async handleSendOtp() {
      const {loginMethod, loginForm} = get();
      if (!loginForm.email && !loginForm.phone) {
        showFailure(access, isEmailMethod(loginMethod) ? '请输入邮箱地址' : '请输入手机号码');
      } else if (!refuseAddress()) await requestCode('发送验证码失败, 请稍后重试');
    },
  };
}
