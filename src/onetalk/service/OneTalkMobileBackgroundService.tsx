import {AppState} from 'react-native';
import {useOneTalkEvent} from '../eventHub';
import {OneTalkScraper} from '../host/OneTalkScraper';
import {jpushService, NOTIFICATION_DEFAULT_CONTENT, NOTIFICATION_TITLE_TEMPLATE} from '../jpushService';
import type {SessionMeta, UnreadNews} from '../protocol';
import {LoginSheet} from './LoginSheet';
import {useInboxService, type ServiceProps} from './useInboxService';

/** Of all notices of one conversation only the latest stands: it takes the place of the others. */
function noticeIdOf(cid: string): string {
  let hash = 0;
  for (const sign of cid) hash = (hash * 31 + (sign.codePointAt(0) ?? 0)) % 2_147_483_647;
  return String(hash);
}

/** Conversations without a notice. Of the others nobody knows: an earlier run of the app may have left one. */
const unannounced = new Set<string>();

function announce({sessions}: UnreadNews) {
  for (const {cid, name, unreadCount, lastMessageContent} of sessions) {
    if (!cid || !name) continue;
    unannounced.delete(cid);
    jpushService.addLocalNotification({
      messageID: noticeIdOf(cid),
      title: NOTIFICATION_TITLE_TEMPLATE(name),
      content: lastMessageContent || NOTIFICATION_DEFAULT_CONTENT,
      extras: {cid, name, unreadCount, type: 'NEW_TM_UNREAD_MESSAGES'},
    });
  }
}

/** What has been read, here or elsewhere, is announced no longer. */
function withdrawRead(sessions: Pick<SessionMeta, 'cid' | 'unreadCount'>[]) {
  for (const {cid, unreadCount} of sessions) {
    if (!cid || unreadCount > 0 || unannounced.has(cid)) continue;
    unannounced.add(cid);
    jpushService.removeLocalNotification(noticeIdOf(cid));
  }
}

const SIGN_IN_NOTICE = {
  messageID: noticeIdOf('the sign-in'),
  title: '国际站登录已失效',
  content: '重新登录后，才能收到新询盘的提醒',
};

/** Nobody sees the app's own dialog now, and buyers are not heard any more. */
function announceLostSignIn() {
  if (AppState.currentState === 'background') jpushService.addLocalNotification(SIGN_IN_NOTICE);
}

/** The phone's hidden inbox page, with its sign-in sheet and its notices. Mounted once, beside the navigation. */
export function OneTalkMobileBackgroundService(props: ServiceProps) {
  const {isActive, pageKey, presence, handleHideLogin, hide} = useInboxService(props);
  useOneTalkEvent('NEW_TM_UNREAD_MESSAGES', announce);
  useOneTalkEvent('SESSION_LIST_CHANGED', withdrawRead);
  useOneTalkEvent('MARK_CHANGED', mark => withdrawRead([mark]));
  useOneTalkEvent('OneTalkSignInLost', announceLostSignIn);
  useOneTalkEvent('OneTalkSyncSessionListStart', () =>
    jpushService.removeLocalNotification(SIGN_IN_NOTICE.messageID),
  );
  // The notices name the buyers of whoever leaves.
  useOneTalkEvent('OneTalkLogout', () => jpushService.removeAllNotifications());
  useOneTalkEvent('OvraLogout', () => jpushService.removeAllNotifications());

  if (!isActive) return null;
  return (
    <LoginSheet presence={presence} onClose={handleHideLogin} onGone={hide}>
      <OneTalkScraper key={pageKey} platform="app" />
    </LoginSheet>
  );
}
