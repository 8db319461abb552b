import {getGlobalStorageManager} from '@/core/storage/instances';
import {namespaceOf} from '@/core/storage/keys';
import {forgetPickedFiles} from '@/device/media/pickedFiles';

const LAST_USER_KEY = 'app.last_user_id';

/** What is stored in these belongs to one account. The rest belongs to the device. */
const ACCOUNT_NAMESPACES: ReadonlySet<string | undefined> = new Set(['chat', 'user', 'cache', 'temp']);

/** The chosen mailbox is the account's too, though it is stored among the device's settings. */
export const SELECTED_MAILBOX_KEY = 'email.selected_account_id';

async function removeAccountData(onOtherUser?: () => Promise<void>): Promise<void> {
  const storage = getGlobalStorageManager();
  await onOtherUser?.();
  const keys = (await storage.getAllKeys()).filter(key => ACCOUNT_NAMESPACES.has(namespaceOf(key)));
  await Promise.all(keys.map(key => storage.remove(key, {namespace: namespaceOf(key)})));
  await storage.remove(SELECTED_MAILBOX_KEY, {namespace: 'app'});
  await forgetPickedFiles();
}

/** The account is deleted, and the device belongs to nobody. Fails when something of it could not be removed. */
export async function giveUpDevice(): Promise<void> {
  await removeAccountData();
  // Last, so that the next user's sign-in does again what was cut off.
  await getGlobalStorageManager().remove(LAST_USER_KEY);
}

/**
 * Notes who uses the device. When it was somebody else before, what that account left is removed first,
 * however its session ended and whether or not the app has run since.
 */
export async function takeOverDevice(userId: string, onOtherUser?: () => Promise<void>): Promise<void> {
  const storage = getGlobalStorageManager();
  try {
    const lastUserId = await storage.get<string>(LAST_USER_KEY);
    if (lastUserId === userId) return;
    if (lastUserId) await removeAccountData(onOtherUser);
    // Last, so that a clean-up that was cut off is done again.
    await storage.set(LAST_USER_KEY, userId);
  } catch (failure) {
    console.error("AuthContext: Failed to remove the former user's data:", failure);
  }
}
