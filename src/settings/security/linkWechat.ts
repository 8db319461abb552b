import {bindWechat} from '@/api/auth';
import {settled} from '@/api/settled';
import type {LoadPhase} from '@/core/loadPhase';
import {getUserInfo} from '@/core/request/apiCall';
import {refusalText} from '@/core/request/failureText';
import {getSupabaseClient} from '@/core/request/signInService';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import {tellBoundElsewhere} from '@/state/login/boundElsewhere';
import {refuse} from '../steps';

interface WechatIdentity {
  name?: string;
}

/** What is known of the WeChat account that the session's user has bound. */
export interface WechatStatus {
  phase: LoadPhase;
  /** None when he has bound none. */
  identity?: WechatIdentity;
}

export async function checkWechatBindStatus(accessToken: string): Promise<WechatStatus> {
  const {user, error} = await getSupabaseClient().getUser(accessToken);
  if (!user) {
    console.error('[WeChat] The binding could not be read:', error);
    return {phase: 'failed'};
  }
  const identity = user.identities?.find(({provider}) => provider === 'wechat');
  if (!identity) return {phase: 'read'};
  const names = identity.identity_data ?? {};
  const name = names.name || names.full_name || names.user_name || names.preferred_username;
  return {phase: 'read', identity: {name}};
}

/** Binds the WeChat account behind a token to the session's user. Tells the user why when it does not. */
export async function linkWechatWithToken(token: string, session: AuthData): Promise<boolean> {
  try {
    const {user} = await getSupabaseClient().getUser(token);
    if (!user) return refuse('获取微信用户信息失败');
    if (user.id === session.userId) {
      showToast('已绑定当前账号，无需重复绑定', 'info');
      return false;
    }
    const hasOtherWayIn = user.identities?.some(({provider}) => provider !== 'wechat');
    // The sign-in service makes a user of whoever asks it, for an earlier try to bind, too, and the backend may know him
    // from there. Nobody gets to work in an account before it has a number or an address.
    const account = await getUserInfo(user.id, token);
    if (hasOtherWayIn || account.data?.phone || account.data?.email) {
      tellBoundElsewhere('wechat');
      return false;
    }
    if (account.noAnswer) return refuse(refusalText(account.error, '绑定微信失败'));
    const binding = {
      wechat_access_token: token,
      wechat_user_meta: user.user_metadata ?? {},
      wechat_app_meta: user.app_metadata ?? {},
      wechat_user_id: user.id,
    };
    const {success, error} = await settled<unknown>(bindWechat(binding, session), async () => {
      const {phase, identity} = await checkWechatBindStatus(session.accessToken);
      return phase === 'read' ? identity !== undefined : undefined;
    });
    return success || refuse(refusalText(error, '绑定微信失败'), '[WeChat] The binding was refused:', error);
  } catch (failure) {
    return refuse('微信绑定失败', '[WeChat] The binding failed:', failure);
  }
}
