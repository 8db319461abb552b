import {useEffect, useState} from 'react';
import {bindAccount, sendBindOtp} from '@/api/auth';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useLoginContext} from '@/state/login/LoginProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';

const RESEND_SECONDS = 60;

/** Binds a number to the signed-in account. Error line and countdown are those of the sign-in screens. */
export function usePhoneBindingForm(onBound: () => void) {
  const login = useLoginContext();
  const session = useAuthContext(auth => auth.authData);
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  const [isSubmitting, runAlone] = useOneAtATime();

  // An error of this dialog must not greet the user on the sign-in screen.
  useEffect(() => login.leaveScreen, [login.leaveScreen]);

  const contact = {type: 'phone', phone: login.countryCode + phone} as const;
  const canSubmit = phone.length === 11 && code.length === 6 && !isSubmitting;

  function fail(text: string) {
    login.setErrorMessage(text);
    login.setShowError(true);
  }

  async function requestCode() {
    if (login.otpCountdown > 0 || login.isSendingOtp) return;
    if (!login.validatePhone(phone)) return fail('请输入有效的手机号码');
    login.setShowError(false);
    login.setIsSendingOtp(true);
    try {
      const {success, error} = await sendBindOtp(contact, session);
      if (success) login.setOtpCountdown(RESEND_SECONDS);
      else fail(error || '发送验证码失败');
    } catch (failure) {
      console.error('Send OTP error:', failure);
      fail('发送验证码时发生错误，请重试');
    }
    login.setIsSendingOtp(false);
  }

  async function bind() {
    try {
      const {success, error} = await bindAccount({...contact, otp: code}, session);
      if (success) onBound();
      else fail(error || '绑定手机号失败');
    } catch (failure) {
      console.error('Bind phone error:', failure);
      fail('绑定手机号失败，请重试');
    }
    await refreshUserInfo();
  }

  return {
    phone,
    setPhone,
    code,
    setCode,
    error: login.showError ? login.errorMessage : undefined,
    countdown: login.otpCountdown,
    isSending: login.isSendingOtp,
    canSubmit,
    requestCode,
    submit: () => canSubmit && runAlone(bind),
  };
}
