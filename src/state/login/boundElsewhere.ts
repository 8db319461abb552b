import {sendBindOtp, type AuthConfirmation, type Contact} from '@/api/auth';
import {refusalText} from '@/core/request/failureText';
import type {AuthData} from '@/core/session/types';
import {showDialog} from '@/device/dialog';

/** What opens an account, what the present one holds besides, and how the other one lets go. */
const WAYS_IN = {
  phone: {name: '手机号', own: '邮箱', release: '更换手机号，或'},
  email: {name: '邮箱', own: '手机号', release: '解绑邮箱（须已绑定手机号），或'},
  // Only a code proves who gives an account up, and the number is often that of the account to be kept.
  wechat: {name: '微信', own: '手机号或邮箱', release: '绑定一个未用过的邮箱，'},
};

/**
 * Who has once signed in the other way has another account since then, often the one with his customers and points: the
 * way back there comes first. What opens the present account can't be bound there before that one is given up, and only
 * he knows which of the two he needs.
 */
export function tellBoundElsewhere(wayIn: keyof typeof WAYS_IN, reason?: string): void {
  const {name, own, release} = WAYS_IN[wayIn];
  showDialog(
    refusalText(reason, `该${name}已绑定其他账号`),
    `如果您曾用该${name}登录，它有自己的账号，您原有的潜客和小鱼干可能就在那里。

要用那个账号：退出登录，再用该${name}登录。如果当前账号绑有${own}，想改绑到那里，要先回到当前账号，确认没有需要的内容后注销它。

要留在当前账号：用该${name}登录那个账号，在“账号与安全”中${release}确认没有需要的内容后注销它；再回到这里绑定。`,
    [{text: '知道了'}],
  );
}

/** Has a code sent to what is to be bound. */
export async function requestBindingCode(
  contact: Contact,
  session: AuthData | null,
): Promise<AuthConfirmation & {isTold?: true}> {
  const result = await sendBindOtp(contact, session);
  if (!result.isTaken) return result;
  tellBoundElsewhere(contact.type, result.error);
  return {...result, isTold: true};
}
