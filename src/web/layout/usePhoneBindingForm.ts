import {useEffect, useState} from 'react';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {refusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {codeDigits} from '@/core/text';
import {bindContact} from '@/state/login/accountChanges';
import {requestBindingCode} from '@/state/login/boundElsewhere';
import {readPhone} from '@/state/login/contact';
import {useLoginContext} from '@/state/login/LoginProvider';
import {RESEND_SECONDS} from '@/state/login/oneTimeCode';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';

/** Binds a number to the signed-in account. Error line and countdown are those of the sign-in screens. */
export function usePhoneBindingForm(onBound: () => void) {
  const login = useLoginContext();
  const session = useAuthContext(auth => auth.authData);
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  // A phone's browser may drop the page while its user reads the message with the code.
  const {fields, change, end} = useFormDraft('boundPhone', {phone: '', codeSentTo: ''});
  const {phone, codeSentTo} = fields;
  const [code, setCode] = useState('');
  const [isSubmitting, runAlone] = useOneAtATime();

  // An error of this dialog must not greet the user on the sign-in screen.
  useEffect(() => login.leaveScreen, [login.leaveScreen]);

  const contact = {type: 'phone', phone: login.countryCode + readPhone(phone)} as const;
  // A corrected number need not wait for the mistyped one.
  const countdown = codeSentTo === contact.phone ? login.otpCountdown : 0;
  const canSubmit = login.validatePhone(phone) && code.length === 6 && !isSubmitting;

  async function requestCode() {
    if (countdown > 0 || login.isSendingOtp) return;
    if (!login.validatePhone(phone)) return login.showFailure('请输入有效的手机号码');
    login.setShowError(false);
    login.setIsSendingOtp(true);
    try {
      const {success, error} = await requestBindingCode(contact, session);
      if (success) {
        login.setOtpCountdown(RESEND_SECONDS);
        change({codeSentTo: contact.phone});
      } else login.showFailure(refusalText(error, '发送验证码失败'));
    } catch (failure) {
      console.error('Send OTP error:', failure);
      login.showFailure('发送验证码时发生错误，请重试');
    }
    login.setIsSendingOtp(false);
  }

  async function bind() {
    try {
      const {success, error} = await bindContact({...contact, otp: code}, session);
      if (success) {
        end();
        onBound();
      } else {
        login.showFailure(refusalText(error, '绑定手机号失败'));
        // The code may be used up, and another one is not to be waited for.
        login.setOtpCountdown(0);
      }
    } catch (failure) {
      console.error('Bind phone error:', failure);
      login.showFailure('绑定手机号失败，请重试');
    }
    await refreshUserInfo();
  }

  return {
    phone,
    setPhone(typed: string) {
      login.setShowError(false);
      change({phone: typed});
    },
    code,
    setCode(typed: string) {
      login.setShowError(false);
      setCode(codeDigits(typed, code));
    },
    error: login.showError ? login.errorMessage : undefined,
    countdown,
    isSending: login.isSendingOtp,
    canSubmit,
    requestCode,
    submit: () => canSubmit && runAlone(bind),
  };
}
