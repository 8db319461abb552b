import {aFlag, aNumber, aText, each, needed, orElse, recordOf} from '@/core/readers';
import {resultOf, resultWithBody, type ClientResult} from './results';
import type {TokenHolder} from './send';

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
    {path: '/notification', auth},
    (body?: {notification?: unknown} | null) => readAnnouncement(body?.notification) ?? null,
  );
}

export function markNotificationAsRead(notificationId: number, auth?: TokenHolder): Promise<ClientResult> {
  const path = `/notification/${notificationId}/read`;
  return resultOf('标记已读失败', {method: 'POST', path, auth});
}

/** For code around the app. */
export function createNotification(body: object, auth?: TokenHolder): Promise<ClientResult> {
  return resultWithBody('创建通知失败', {method: 'POST', path: '/notification', body, auth});
}

/** For code around the app. */
export function updateNotification(body: object, auth?: TokenHolder): Promise<ClientResult> {
  return resultWithBody('更新通知失败', {method: 'PATCH', path: '/notification', body, auth});
}
