import {getLatestNotification, markNotificationAsRead} from '@/api/notifications';
import {readPlatformAdminStatus} from '@/api/operations';
import {send} from '@/api/send';
import {getEnvVar} from '@/core/env';
import {phaseAfterFailure} from '@/core/loadPhase';
import {rowsOf} from '@/core/readers';
import {getUserInfo} from '@/core/request/apiCall';
import {NETWORK_ERROR_TEXT, SESSION_EXPIRED_TEXT, SESSION_REFUSED_TEXT} from '@/core/request/failureText';
import {downloadFile} from '@/core/request/objectStorage';
import {readUserInfo} from '@/core/request/readUserInfo';
import type {UserInfo} from '@/core/request/types';
import {keepIfSame} from '@/core/sameValue';
import type {AuthData} from '@/core/session/types';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {showToast} from '@/core/toast';
import {compareVersions, newestFirst} from './appVersions';
import {getAvatarBackgroundColor, MAX_AVATAR_BYTES, releaseImageAddress, toImageAddress} from './avatar';
import type {UserMembers} from './NavigationContext';
import {readAppVersion} from './records';
import {setterOf, type StoreAccess} from './storeAccess';

const STORED_AS = 'own_record';
const STORED: StorageOptions = {namespace: 'cache', type: 'local'};

/** For the next start. */
export const keepUser = (user: UserInfo): void =>
  void getGlobalStorageManager()
    .set(STORED_AS, user, STORED)
    .catch(failure => console.warn("Failed to store the user's record:", failure));

/** An old record may name the user and his rights, but it asks him nothing: no number, no tour, no team to join. */
const asksNothing = ({phone, first_accessed, org_status}: UserInfo): boolean =>
  phone !== '' && first_accessed && org_status !== 'pending';

/** What a user who has just signed in finds. The picture goes through `clearAvatarBlobUrl`. */
export const emptyUser = () => ({
  ownUserId: null,
  userInfo: null,
  userInfoLoading: false,
  userPhase: 'unread' as const,
  avatarLoading: false,
  isAdmin: false,
  operatorRights: null,
  rightsPhase: 'unread' as const,
  notification: null,
  notificationPhase: 'unread' as const,
});

export function createUserMembers(access: StoreAccess): UserMembers {
  const {get, set, around, questions} = access;
  /** Several refusals may speak of one session; the first ends it. */
  let endedToken: string | undefined;
  /** The path whose picture is held. The user's record may already name a newer one. */
  let shownAvatarPath = '';

  async function loadRights() {
    const answer = await questions.ask('rights', readPlatformAdminStatus(), loadRights);
    if (!answer) return;
    const {rights, noAnswer} = answer;
    if (noAnswer) return set({rightsPhase: phaseAfterFailure(get().rightsPhase)});
    set({
      operatorRights: keepIfSame(rights, get().operatorRights),
      isAdmin: Boolean(rights?.is_platform_admin && rights.can_view),
      rightsPhase: 'read',
    });
  }

  async function downloadUserAvatar(path: string) {
    console.log('downloadUserAvatar: ', path);
    set({avatarLoading: true});
    const answer = await questions.ask('avatar', downloadFile('avatars', path), () =>
      downloadUserAvatar(path),
    );
    if (!answer) return;
    const {success, data, error, noAnswer} = answer;
    set({avatarLoading: false});
    if (!success && !noAnswer) console.warn('下载头像失败:', error);
    if (!success || !data || get().userInfo?.avatar !== path) return;
    shownAvatarPath = path;
    if (data.byteLength > MAX_AVATAR_BYTES) {
      console.warn('头像文件过大:', data.byteLength, 'bytes');
      return;
    }
    try {
      const avatarBlobUrl = toImageAddress(path, data);
      releaseImageAddress(get().avatarBlobUrl);
      set({avatarBlobUrl});
    } catch (failure) {
      // A phone that is short of memory fails to make megabytes into a text. The old picture stays.
      console.error('下载头像失败:', failure);
    }
  }

  /** Until anybody answers, all that depends on who the user is stands where it stood. */
  async function showStoredUser(userId: string) {
    const isWanted = questions.watch();
    const stored = readUserInfo(
      await getGlobalStorageManager()
        .get(STORED_AS, STORED)
        .catch(() => null),
    );
    const isHis = stored?.user_id === userId && asksNothing(stored);
    if (isHis && isWanted() && get().userInfo === null) set({userInfo: stored});
  }

  /** What the app asks by itself is `isQuiet`: it tells of no lost network. */
  async function loadUser(
    session: AuthData,
    wantsAvatar: boolean,
    isQuiet = false,
  ): Promise<UserInfo | undefined> {
    const isWanted = questions.watch();
    if (get().userInfo === null) void showStoredUser(session.userId);
    const request = getUserInfo(session.userId, session.accessToken);
    const answer = await questions.ask('user', request, () => loadUser(session, true, true));
    // A slow one must not bring back a name that has been changed since.
    if (!answer) return (isWanted() && get().userInfo) || undefined;
    const {data: user, noAnswer} = answer;
    if (!user) {
      // Who has his record before him misses nothing, and a page without it says so and asks again by itself.
      if (noAnswer && !isQuiet && get().userPhase === 'unread') showToast(NETWORK_ERROR_TEXT, 'error');
      set({userPhase: phaseAfterFailure(get().userPhase)});
      if (!noAnswer && endedToken !== session.accessToken) {
        endedToken = session.accessToken;
        const hasExpired = session.expiresAt.getTime() <= Date.now();
        showToast(hasExpired ? SESSION_EXPIRED_TEXT : SESSION_REFUSED_TEXT, 'error');
        await around()
          .clearSession()
          .catch(failure => console.error('获取用户信息失败:', failure));
      }
      return undefined;
    }
    set({userInfo: keepIfSame(user, get().userInfo), userPhase: 'read'});
    // Hardly anybody has such rights. Whether they were taken away matters only to those who had them.
    // Nobody waits for them: a payment, for one, only asks for the record.
    if (!isQuiet || get().rightsPhase !== 'read' || get().operatorRights?.is_platform_admin)
      void loadRights();
    if (!isWanted()) return user;
    if (!user.avatar) get().clearAvatarBlobUrl();
    else if (wantsAvatar && user.avatar !== shownAvatarPath) await downloadUserAvatar(user.avatar);
    return user;
  }

  access.keepFresh('ownRecord', () => {
    const {session} = around();
    if (session) void loadUser(session, true, true);
  });
  access.keepFresh('versions', () => fetchLatestVersion(access));
  access.keepFresh('announcement', () => loadNotification(access));

  return {
    ...emptyUser(),
    setUserInfo: setterOf(access, 'userInfo'),
    avatarBlobUrl: null,
    getAvatarBackgroundColor,
    versionList: [],
    versionsPhase: 'unread',
    refreshVersions: () => fetchLatestVersion(access),
    hasNewVersion: false,

    async refreshUserInfo(wantsAvatar = true) {
      const {session} = around();
      if (!session?.accessToken || !session.userId) return undefined;
      const isWanted = questions.watch();
      set({userInfoLoading: true});
      const user = await loadUser(session, wantsAvatar);
      if (isWanted()) set({userInfoLoading: false});
      return user;
    },

    clearAvatarBlobUrl() {
      // Forgotten too, or the same user would find no picture after signing in again.
      shownAvatarPath = '';
      releaseImageAddress(get().avatarBlobUrl);
      set({avatarBlobUrl: null});
    },

    async readCurrentNotification() {
      const {notification} = get();
      if (!notification) return;
      await markNotificationAsRead(notification.id, around().session);
      // A failed mark must not bring the announcement up again and again.
      if (get().notification?.id === notification.id) set({notification: {...notification, is_read: true}});
    },
  };
}

export async function fetchLatestVersion(access: StoreAccess): Promise<void> {
  const {get, set, questions} = access;
  const request = send<{data?: {items?: unknown}}>({path: '/app-version?platform=Android'});
  const answer = await questions.ask('versions', request, () => fetchLatestVersion(access));
  if (!answer) return;
  const {data, error} = answer;
  if (!data?.data?.items) {
    console.error('Failed to fetch latest app versions:', error ?? 'the answer holds no list');
    set({versionsPhase: phaseAfterFailure(get().versionsPhase)});
    return;
  }
  const versionList = keepIfSame(newestFirst(rowsOf(readAppVersion, data.data.items)), get().versionList);
  const newest = versionList[0]?.version;
  const installed = getEnvVar('EXPO_PUBLIC_MOBILE_APP_VERSION', '');
  set({
    versionList,
    versionsPhase: 'read',
    hasNewVersion: Boolean(newest) && compareVersions(newest ?? '', installed) === 1,
  });
}

export async function loadNotification(access: StoreAccess): Promise<void> {
  const {get, set, around, questions} = access;
  const request = getLatestNotification(around().session);
  const answer = await questions.ask('announcement', request, () => loadNotification(access));
  if (!answer) return;
  const {success, data} = answer;
  if (!success) return set({notificationPhase: phaseAfterFailure(get().notificationPhase)});
  set({notificationPhase: 'read', ...(data && {notification: keepIfSame(data, get().notification)})});
}
