import {useOneTalkEvent} from '../eventHub';
import {OneTalkScraper} from '../host/OneTalkScraper';
import {jpushService, NOTIFICATION_DEFAULT_CONTENT, NOTIFICATION_TITLE_TEMPLATE} from '../jpushService';
import type {UnreadNews} from '../protocol';
import {LoginSheet} from './LoginSheet';
import {useInboxService, type ServiceProps} from './useInboxService';

/** Of all notices of one conversation only the latest stands: it takes the place of the others. */
function noticeIdOf(cid: string): string {
  let hash = 0;
  for (const sign of cid) hash = (hash * 31 + (sign.codePointAt(0) ?? 0)) % 2_147_483_647;
  return String(hash);
}

function announce({sessions}: UnreadNews) {
  for (const {cid, name, unreadCount, lastMessageContent} of sessions) {
    if (!cid || !name) continue;
    jpushService.addLocalNotification({
      messageID: noticeIdOf(cid),
      title: NOTIFICATION_TITLE_TEMPLATE(name),
      content: lastMessageContent || NOTIFICATION_DEFAULT_CONTENT,
      extras: {cid, name, unreadCount, type: 'NEW_TM_UNREAD_MESSAGES'},
    });
  }
}

/** The phone's hidden inbox page, with its sign-in sheet and its notices. Mounted once, beside the navigation. */
export function OneTalkMobileBackgroundService(props: ServiceProps) {
  const {isActive, pageKey, presence, handleHideLogin, hide} = useInboxService(props);
  useOneTalkEvent('NEW_TM_UNREAD_MESSAGES', announce);

  if (!isActive) return null;
  return (
    <LoginSheet presence={presence} onClose={handleHideLogin} onGone={hide}>
      <OneTalkScraper key={pageKey} platform="app" />
    </LoginSheet>
  );
}
