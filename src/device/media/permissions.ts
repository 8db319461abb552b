import {Linking, PermissionsAndroid, Platform} from 'react-native';

const API_LEVEL = Platform.OS === 'android' ? Platform.Version : undefined;

/** Asks for the right to show notifications, as Android wants it since version 13 (level 33). */
export async function askForNotifications(): Promise<void> {
  if (API_LEVEL === undefined || API_LEVEL < 33) return;
  try {
    const answer = await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.POST_NOTIFICATIONS, {
      title: '通知权限',
      message: '应用需要通知权限以便及时接收重要消息',
      buttonNeutral: '稍后询问',
      buttonNegative: '拒绝',
      buttonPositive: '允许',
    });
    if (answer === PermissionsAndroid.RESULTS.GRANTED) console.log('[OneTalk][App] 通知权限已授予');
    else console.warn('[OneTalk][App] 通知权限被拒绝');
  } catch (error) {
    console.warn('[OneTalk][App] 请求通知权限时出错:', error);
  }
}

/** Opens this app's page in the system settings, where a refused permission can be given. */
export async function openAppSettings(): Promise<void> {
  await Linking.openSettings();
}
