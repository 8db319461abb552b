import {Linking, PermissionsAndroid, Platform, type Rationale} from 'react-native';

/** What the system says before it asks again. */
export type PermissionReason = Rationale;

const API_LEVEL = Platform.OS === 'android' ? Platform.Version : Infinity;

/** True when the app may show notifications. Android asks for that from version 13 (level 33) on. */
export async function requestNotificationPermission(reason?: PermissionReason): Promise<boolean> {
  if (Platform.OS !== 'android' || API_LEVEL < 33) return true;
  return isGranted(PermissionsAndroid.PERMISSIONS.POST_NOTIFICATIONS, reason);
}

/** True when the app may write outside its own folders; from Android 13 on nothing is asked. */
export async function requestStoragePermission(reason?: PermissionReason): Promise<boolean> {
  if (API_LEVEL >= 33) return true;
  return isGranted(PermissionsAndroid.PERMISSIONS.WRITE_EXTERNAL_STORAGE, reason);
}

/** Opens this app's page in the system settings, where a refused permission can be given. */
export async function openAppSettings(): Promise<void> {
  await Linking.openSettings();
}

async function isGranted(permission: Parameters<typeof PermissionsAndroid.request>[0], reason?: Rationale) {
  return (await PermissionsAndroid.request(permission, reason)) === PermissionsAndroid.RESULTS.GRANTED;
}
