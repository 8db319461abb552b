import {useState} from 'react';
import {sendCustomOtp} from '@/api/auth';
import {forgetDrafts} from '@/core/drafts/keptDrafts';
import {refusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {giveUpDevice} from '@/core/session/deviceOwner';
import {useContractFirst} from '@/credits/useContractFirst';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {showToast} from '@/core/toast';
import {formatUtcToLocal} from '@/core/time';
import {useChatStore} from '@/state/chat/ChatProvider';
import {forgetChats} from '@/state/chat/chatStore';
import {useCreditContext} from '@/state/credits/CreditContext';
import type {CreditState} from '@/state/credits/creditStore';
import {membershipEndOf, TIER_LABELS, tierOf, UNLIMITED_TIER} from '@/state/credits/membership';
import {formatPoints} from '@/state/credits/points';
import {endAccount} from '@/state/login/accountChanges';
import {useSignOut} from '@/state/login/useSignOut';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isInOrganisation} from '@/state/workspace/roles';
import type {GeneralModalProps} from '@/ui/layers/GeneralModal';
import {maskEmail, maskPhone} from './masks';
import {refuse, useSteps} from '../steps';
import {CODE_LENGTH, useCode} from './useCode';

/** Where a code that proves the owner goes. */
export type ProofKind = 'phone' | 'email';

const MISHAP_TEXT = '注销时发生错误';

const TEAM_LOSES =
  '您是团队的超级管理员，注销后成员将无法使用团队的小鱼干和会员权益。如需保留，请先在网页端或桌面端的团队管理中移交管理员权限。\n';

/** The points that are left, and the membership with its end. */
function nameLosses({account, credit}: CreditState): string {
  const tier = tierOf(account);
  const end = membershipEndOf(account);
  const losses = [
    credit > 0 && tier !== UNLIMITED_TIER && `${formatPoints(credit)} 小鱼干`,
    end && `${TIER_LABELS[tier]}（${formatUtcToLocal(end, 'yyyy-mm-dd')} 到期）`,
  ].filter(Boolean);
  return losses.length > 0 ? `以下权益将随账号一并失效：${losses.join('、')}。\n` : '';
}

/** One attempt to delete the account, proven by a code to its phone, to its address, or both. */
export function useAccountDeletion(isOpen: boolean) {
  const session = useAuthContext(auth => auth.authData);
  const phone = useNavigationContext(workspace => workspace.userInfo?.phone ?? '');
  const email = useNavigationContext(workspace => workspace.userInfo?.email ?? '');
  const leadsTeam = useNavigationContext(
    ({userInfo}) => userInfo?.org_role === 'super_admin' && userInfo.org_status === 'active',
  );
  // A member spends the points of his team, which stay.
  const ownsAccount = useNavigationContext(workspace => leadsTeam || !isInOrganisation(workspace));
  const losses = useCreditContext(nameLosses);
  const signOut = useSignOut();
  const chats = useChatStore();
  const contract = useContractFirst(
    '注销账号不会停止扣款，而注销后您将无法再取消。请先在“订阅管理”中取消自动续费。',
    isOpen,
  );
  const [kind, setKind] = useState<ProofKind>(!phone && email ? 'email' : 'phone');
  const [isAsking, setIsAsking] = useState(false);
  const {isBusy: isDeleting, take} = useSteps();

  const refusedText = (error?: string) => refusalText(error, '发送验证码失败, 请稍后重试');
  const phoneOtp = useCode({
    obstacle: !phone && '未绑定手机号',
    send: () => sendCustomOtp({type: 'phone', phone}),
    sentText: '验证码已发送至您的手机',
    refusedText,
    logLine: 'Send phone OTP error:',
  });
  const emailOtp = useCode({
    obstacle: !email && '未绑定邮箱',
    send: () => sendCustomOtp({type: 'email', email}),
    sentText: '验证码已发送至您的邮箱',
    refusedText,
    logLine: 'Send email OTP error:',
  });
  // Half a code counts too: the backend says whether the proof holds.
  const hasPhoneCode = phoneOtp.text.trim() !== '';
  const hasEmailCode = emailOtp.text.trim() !== '';
  const canSubmit = !isDeleting && [phoneOtp, emailOtp].some(({text}) => text.length === CODE_LENGTH);

  async function handleSubmitDelete() {
    if (!canSubmit) return;
    if (!phone && !email) refuse('账号信息异常，无法注销');
    else if (!hasPhoneCode && !hasEmailCode) refuse('请至少填写邮箱验证码或手机验证码其中一项');
    else if (hasEmailCode && !email) refuse('当前账号未绑定邮箱');
    else if (hasPhoneCode && !phone) refuse('当前账号未绑定手机');
    else await contract.takeStep(() => setIsAsking(true));
  }

  async function run() {
    if (!session) return void refuse('用户信息异常');
    const {userId} = session;
    const codes = {
      type: !hasEmailCode ? 'phone' : hasPhoneCode ? 'both' : 'email',
      ...(hasEmailCode && {email_otp: emailOtp.text}),
      ...(hasPhoneCode && {phone_otp: phoneOtp.text}),
    } as const;
    const {success, error} = await endAccount(codes, session);
    if (!success)
      return void refuse(refusalText(error, '注销失败, 请稍后重试'), 'Delete account error:', error);
    // Whoever has signed in meanwhile keeps his session. Without one, the sign-in takes the place of all that is open.
    const presentUser = await getGlobalAuthTokenStorage().getUserId();
    if ((presentUser ?? userId) === userId) {
      if (!(await signOut())) return void refuse(MISHAP_TEXT);
      forgetChats(chats);
      await forgetDrafts();
      // The next user's sign-in tries again.
      await giveUpDevice().catch(failure => console.error("Failed to remove the account's data:", failure));
    }
    showToast('账号已成功注销', 'success');
  }

  async function handleConfirmDelete() {
    await take({run, mishap: ['Delete account error:', MISHAP_TEXT]});
    setIsAsking(false);
  }

  const proof =
    kind === 'phone'
      ? {code: phoneOtp, isBound: !!phone, masked: maskPhone(phone)}
      : {code: emailOtp, isBound: !!email, masked: maskEmail(email)};

  /** The last question, as far as it is the same in every width. */
  const confirmation: GeneralModalProps = {
    visible: isAsking,
    type: 'confirm',
    title: '确认注销账号？',
    confirmText: isDeleting ? '注销中...' : '确认注销',
    confirmDisabled: isDeleting,
    cancelDisabled: isDeleting,
    onConfirm: handleConfirmDelete,
    onClose: () => setIsAsking(false),
  };

  return {
    kind,
    setKind,
    proof,
    canSubmit,
    handleSubmitDelete,
    confirmation,
    /** What the account takes along, of others and of his own; it goes before the question. */
    warnings: `${leadsTeam ? TEAM_LOSES : ''}${ownsAccount ? losses : ''}`,
    contractDialogs: contract.dialogs,
  };
}

export type AccountDeletion = ReturnType<typeof useAccountDeletion>;
