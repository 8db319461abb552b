import type {PushClient} from './notifications.types';

const shown = new Map<string, Notification>();

/** A browser raises notifications itself, if the user has allowed the page to. No server knows it, so it has no id, tags or alias. */
export const pushClient: PushClient = {
  init: () => {},
  getRegistrationID: answer => answer({}),
  addLocalNotification({messageID, title, content, extras}) {
    if (!('Notification' in window) || Notification.permission !== 'granted') return;
    try {
      shown.set(messageID, new Notification(title, {tag: messageID, body: content, data: extras}));
    } catch {
      // Phone browsers have the name but let only service workers use it.
    }
  },
  removeLocalNotification({messageID}) {
    shown.get(messageID)?.close();
    shown.delete(messageID);
  },
  removeAllNotifications() {
    for (const notification of shown.values()) notification.close();
    shown.clear();
  },
  setTags: () => {},
  setAlias: () => {},
  deleteAlias: () => {},
  listen: () => {},
};
