import {useState} from 'react';
import {sendCustomOtp, verifyCustomOtp, type Contact} from '@/api/auth';
import {refusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {bindContact, unbindAddress} from '@/state/login/accountChanges';
import {requestBindingCode} from '@/state/login/boundElsewhere';
import {BLANK_FORM, contactError, contactOf} from '@/state/login/contact';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {refuse, useSteps, type Step} from '../steps';
import type {Surface} from './surface';
import {CODE_LENGTH, useCode} from './useCode';

/** A phone number is changed in two stages: the bound one is proven, then the new one. */
export type ContactStage = 'unbindEmail' | 'bindEmail' | 'provePhone' | 'bindPhone';

/** One change of the account's phone number or address, from the stage that it starts on. */
export function useContactChange(firstStage: ContactStage, surface: Surface, onDone: () => void) {
  const session = useAuthContext(auth => auth.authData);
  const user = useNavigationContext(workspace => workspace.userInfo);
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  const [stage, setStage] = useState(firstStage);
  const [newAccount, setNewAccount] = useState('');
  const [proofError, setProofError] = useState<string>();
  const {isBusy, take} = useSteps();

  const isEmail = stage === 'unbindEmail' || stage === 'bindEmail';
  const isBinding = stage === 'bindEmail' || stage === 'bindPhone';
  const {email = '', phone = ''} = user ?? {};
  const bound: Contact = isEmail ? {type: 'email', email} : {type: 'phone', phone};
  const method = isEmail ? 'email' : 'phone';
  const form = {...BLANK_FORM, email: newAccount, phone: newAccount};
  const wanted = contactOf(method, form);

  const boundCode = useCode({
    // Without either, nothing opens the account any more.
    obstacle: isEmail && !phone && '请先绑定手机号',
    send: () => sendCustomOtp(bound),
    sentText: '验证码已发送',
    refusedText: error => refusalText(error, '发送验证码失败'),
    logLine: 'Send Custom OTP error:',
  });
  const newCode = useCode({
    obstacle: contactError(method, form),
    to: Object.values(wanted).join(),
    send: () => requestBindingCode(wanted, session),
    sentText: '验证码已发送至您的新账号',
    refusedText: error => refusalText(error, '发送验证码失败, 请稍后重试'),
    logLine: 'Send bind OTP error:',
  });
  const code = isBinding ? newCode : boundCode;
  const otp = code.text;

  async function handleUnbindEmail() {
    if (!email || !session) return void refuse('用户信息不完整');
    const {success, data: message, error} = await unbindAddress({email, otp}, session);
    if (!success) return void refuse(refusalText(error, '解绑失败'), 'Unbind email error:', error);
    showToast(message || '邮箱解绑成功', 'success');
    onDone();
    await refreshUserInfo();
  }

  async function handleVerifyCustomOtp() {
    setProofError(undefined);
    if (!phone) return void refuse('未绑定手机号');
    const {success, error} = await verifyCustomOtp({...bound, otp}).catch(failure => {
      setProofError('网络错误');
      throw failure;
    });
    if (!success) {
      setProofError(refusalText(error, '验证码错误'));
      return void refuse(refusalText(error, '验证码校验失败'), 'Verify Custom OTP error:', error);
    }
    setStage('bindPhone');
    showToast('验证成功，请输入新手机号', 'success');
  }

  async function handleSubmitBind() {
    const {success, error} = await bindContact({...wanted, otp}, session);
    if (!success)
      return void refuse(refusalText(error, '绑定失败, 请稍后重试'), 'Bind account error:', error);
    const refresh = refreshUserInfo(false);
    if (surface === 'page') await refresh;
    onDone();
  }

  const bind: Step = {run: handleSubmitBind, mishap: ['Bind account error:', '绑定时发生错误']};
  const steps: Record<ContactStage, Step> = {
    unbindEmail: {run: handleUnbindEmail, mishap: ['Unbind email error:', '解绑邮箱时发生错误']},
    provePhone: {run: handleVerifyCustomOtp, mishap: ['Verify phone OTP error:', '验证码校验时发生错误']},
    bindEmail: bind,
    bindPhone: bind,
  };

  const canConfirm = !isBusy && otp.length === CODE_LENGTH && (!isBinding || newAccount !== '');

  function confirm() {
    if (isBinding && !(newAccount && otp)) refuse('请填写完整信息');
    else if (canConfirm) void take(steps[stage]);
  }

  return {stage, email, phone, newAccount, setNewAccount, code, proofError, isBusy, canConfirm, confirm};
}
