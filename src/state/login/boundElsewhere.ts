import {sendBindOtp, type AuthConfirmation, type Contact} from '@/api/auth';
import {refusalText} from '@/core/request/failureText';
import type {AuthData} from '@/core/session/types';
import {showDialog} from '@/device/dialog';

/** What opens an account, and how the account that holds it lets go of it. */
const WAYS_IN = {
  phone: {name: '手机号', release: '更换手机号，或'},
  email: {name: '邮箱', release: '解绑邮箱，或'},
  // Only a code proves who gives an account up, and the number is often that of the account to be kept.
  wechat: {name: '微信', release: '绑定一个未用过的邮箱，再'},
};

/**
 * Who has once signed in the other way has a second account since then. Nothing there is given up for him: only he
 * knows which of the two he needs.
 */
export function tellBoundElsewhere(wayIn: keyof typeof WAYS_IN, reason?: string): void {
  const {name, release} = WAYS_IN[wayIn];
  showDialog(
    refusalText(reason, `该${name}已绑定其他账号`),
    `如果您曾用该${name}登录，系统已为它开通了另一个账号。要改绑到这里：
1. 退出登录，再用该${name}登录
2. 在“账号与安全”中${release}注销账号（仅当不再需要其中的内容）
3. 用原来的方式登录，重新绑定`,
    [{text: '知道了'}],
  );
}

/** Has a code sent to what is to be bound. */
export async function requestBindingCode(
  contact: Contact,
  session: AuthData | null,
): Promise<AuthConfirmation & {isTold?: true}> {
  const result = await sendBindOtp(contact, session);
  if (!result.isRefused) return result;
  tellBoundElsewhere(contact.type, result.error);
  return {...result, isTold: true};
}
