import {getUserInfo} from '@/core/request/apiCall';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import type {LoginAccess} from './loginAccess';
import type {LinkedAccountMembers} from './LoginContext';

/** Two accounts may bear one name, so what else its owner knows it by stands behind it. */
async function nameOf({userId, accessToken}: AuthData, otherwise = userId): Promise<string> {
  const {data: user} = await getUserInfo(userId, accessToken);
  if (!user) return otherwise;
  const name = user.nickname || user.username;
  const contact = user.phone ? `尾号 ${user.phone.slice(-4)}` : user.email;
  return name && contact ? `${name}（${contact}）` : name || contact || otherwise;
}

export function createLinkedAccountMembers({set}: LoginAccess): LinkedAccountMembers {
  return {
    accountQuestion: undefined,

    async admitLinkedAccount(session, knownName) {
      // What is stored, not what is shown: at a start that may still be on its way.
      const present = await getGlobalAuthTokenStorage().getAllAuthData();
      if (present?.userId === session.userId) return true;
      if (!present) {
        void nameOf(session, knownName).then(name => showToast(`已登录账号：${name}`, 'info'));
        return true;
      }
      const [presentName, linkedName] = await Promise.all([nameOf(present), nameOf(session, knownName)]);
      const isWanted = await new Promise<boolean>(answer =>
        set({accountQuestion: {present: presentName, linked: linkedName, answer}}),
      );
      set({accountQuestion: undefined});
      return isWanted;
    },
  };
}
