import type {LocalNotification} from './notifications';

const shown = new Map<string, Notification>();

/** Shows nothing unless the user has allowed the page to notify. */
export async function showNotification({id, title, body, data, quiet}: LocalNotification): Promise<void> {
  if (!('Notification' in window) || Notification.permission !== 'granted') return;
  try {
    shown.set(id, new Notification(title, {tag: id, body, data, silent: quiet}));
  } catch {
    // Phone browsers have the name but let only service workers use it.
  }
}

export async function removeNotification(id: string): Promise<void> {
  shown.get(id)?.close();
  shown.delete(id);
}
