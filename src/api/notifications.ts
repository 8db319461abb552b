import {aFlag, aNumber, aText, each, needed, orElse, recordOf} from '@/core/readers';
import {resultOf, resultWithBody, wholeBody, type ClientResult, type TokenHolder} from './results';
import {send} from './send';

/** A notice to all users. */
export interface Announcement {
  id: number;
  title: string;
  content: string;
  image_url: string;
  /** 1 = to be shown. */
  status: number;
  is_read: boolean;
}

const readAnnouncement = recordOf<Announcement>({
  id: needed(aNumber),
  ...each(orElse(aText, ''), 'title', 'content', 'image_url'),
  status: orElse(aNumber, 0),
  is_read: orElse(aFlag, false),
});

/** The newest notice for the user, or null when there is none. */
export function getLatestNotification(auth?: TokenHolder): Promise<ClientResult<Announcement | null>> {
  return resultOf(
    '获取通知失败',
    () => send<{notification?: Announcement | null}>({path: '/notification', token: auth?.accessToken}),
    body => readAnnouncement(body?.notification) ?? null,
  );
}

export function markNotificationAsRead(notificationId: number, auth?: TokenHolder): Promise<ClientResult> {
  const path = `/notification/${notificationId}/read`;
  return resultOf('标记已读失败', () => send({method: 'POST', path, token: auth?.accessToken}), wholeBody);
}

/** For code around the app. */
export function createNotification(body: object, auth?: TokenHolder): Promise<ClientResult> {
  return resultWithBody(
    '创建通知失败',
    () => send({method: 'POST', path: '/notification', body, token: auth?.accessToken}),
    wholeBody,
  );
}

/** For code around the app. */
export function updateNotification(body: object, auth?: TokenHolder): Promise<ClientResult> {
  return resultWithBody(
    '更新通知失败',
    () => send({method: 'PATCH', path: '/notification', body, token: auth?.accessToken}),
    wholeBody,
  );
}
