import {getUserInfo} from '@/core/request/apiCall';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import type {AuthData} from '@/core/session/types';
import {showToast} from '@/core/toast';
import type {LoginAccess} from './loginAccess';
import type {LinkedAccountMembers} from './LoginContext';

/** How a session stands, and its account's name. Two may bear one name, so what else its owner knows it by follows. */
async function lookUp({userId, accessToken}: AuthData, knownName = userId) {
  const {data: user, status} = await getUserInfo(userId, accessToken);
  const name = user?.nickname || user?.username;
  const contact = user?.phone ? `尾号 ${user.phone.slice(-4)}` : user?.email;
  return {
    isLiving: status !== 401,
    name: name && contact ? `${name}（${contact}）` : name || contact || knownName,
  };
}

export function createLinkedAccountMembers({set}: LoginAccess): LinkedAccountMembers {
  return {
    accountQuestion: undefined,

    async admitLinkedAccount(session, knownName) {
      // What is stored, not what is shown: at a start that may still be on its way.
      const stored = await getGlobalAuthTokenStorage().getAllAuthData();
      const present = stored && (await lookUp(stored));
      if (present?.isLiving && stored?.userId === session.userId) return undefined;
      const linked = lookUp(session, knownName);
      // Whose session has ended is not signed in.
      if (!present?.isLiving) {
        return () =>
          void linked.then(({isLiving, name}) => isLiving && showToast(`已登录账号：${name}`, 'info'));
      }
      const {isLiving, name} = await linked;
      if (!isLiving) {
        showToast('链接中的登录已失效', 'warning');
        return undefined;
      }
      const isWanted = await new Promise<boolean>(answer =>
        set({accountQuestion: {present: present.name, linked: name, answer}}),
      );
      set({accountQuestion: undefined});
      return isWanted ? () => undefined : undefined;
    },
  };
}
