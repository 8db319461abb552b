import {bindAccount, deleteAccount, type AccountDeletion, type Contact} from '@/api/auth';
import type {ClientResult} from '@/api/results';
import {settled} from '@/api/settled';
import {unbindEmail} from '@/api/userInfo';
import {getUserInfo} from '@/core/request/apiCall';
import type {UserInfo} from '@/core/request/types';
import type {AuthData} from '@/core/session/types';
import {hasContact} from './contact';

/* What a code allows once. When only its answer was lost, another try could but be refused. */

const lookAtUser =
  <Data>({userId, accessToken}: AuthData, judge: (user: UserInfo) => Data | false) =>
  async () => {
    const {data: user} = await getUserInfo(userId, accessToken);
    return user && judge(user);
  };

/** The reply's session is not handed on: the present one stays good. */
export async function bindContact(
  contact: Contact & {otp: string},
  session: AuthData | null,
): Promise<ClientResult> {
  const request = bindAccount(contact, session);
  if (!session) return request;
  return settled<unknown>(
    request,
    lookAtUser(session, user => hasContact(user, contact)),
  );
}

/** Gives the words for the user. */
export const unbindAddress = (
  request: {email: string; otp: string},
  session: AuthData,
): Promise<ClientResult<string>> =>
  settled(
    unbindEmail(session.userId, request, session.accessToken).then(({message, ...result}) => ({
      ...result,
      data: message,
    })),
    lookAtUser(session, ({email}) => email === '' && '邮箱解绑成功'),
  );

export const endAccount = (
  codes: Omit<AccountDeletion, 'user_id'>,
  {userId, accessToken}: AuthData,
): Promise<ClientResult> =>
  settled<unknown>(deleteAccount({user_id: userId, ...codes}), async () => {
    const {success, noAnswer} = await getUserInfo(userId, accessToken);
    return noAnswer ? undefined : !success;
  });
