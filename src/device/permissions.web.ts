import type {PermissionReason} from './permissions';

/** A browser answers this question only after a click; unasked it says what the user chose before. */
export async function requestNotificationPermission(_reason?: PermissionReason): Promise<boolean> {
  return 'Notification' in window && Notification.permission === 'granted';
}

export async function requestStoragePermission(_reason?: PermissionReason): Promise<boolean> {
  return true;
}

/** A browser keeps its permissions behind the lock beside the address; no page can open that. */
export async function openAppSettings(): Promise<void> {}
