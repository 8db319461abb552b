import type {ExpoConfig} from 'expo/config';
import {version} from './package.json';
import {withLargeStore} from './plugins/withLargeStore.ts';
import {withPushServices} from './plugins/withPushServices.ts';
import {withReleaseKey} from './plugins/withReleaseKey.ts';

/** Android takes only a higher number as an update: 1.5.24 is 1005024. */
const versionCode = version.split('.').reduce((code, part) => code * 1000 + parseInt(part, 10), 0);

const config: ExpoConfig = {
  name: 'Tessaly',
  slug: 'tessaly',
  version,
  scheme: 'tessaly',
  orientation: 'portrait',
  userInterfaceStyle: 'light',
  platforms: ['android', 'ios', 'web'],
  icon: './assets/app/icon.png',
  android: {
    package: 'com.tessaly.app',
    versionCode,
    // For the self-update.
    permissions: ['REQUEST_INSTALL_PACKAGES'],
    // The template and the packages ask for these, and nothing uses them.
    blockedPermissions: [
      'ACCESS_BACKGROUND_LOCATION',
      'ACCESS_COARSE_LOCATION',
      'ACCESS_FINE_LOCATION',
      'GET_TASKS',
      'READ_MEDIA_VISUAL_USER_SELECTED',
      'SYSTEM_ALERT_WINDOW',
    ].map(name => `android.permission.${name}`),
    adaptiveIcon: {foregroundImage: './assets/app/adaptive_icon.png', backgroundColor: '#40D2BF'},
  },
  ios: {bundleIdentifier: 'com.tessaly.app'},
  web: {bundler: 'metro', output: 'single', name: 'Tessaly', lang: 'zh-CN', favicon: './assets/app/icon.png'},
  // Each page of the web build brings the scripts that it needs, and no others.
  experiments: {chunking: {mode: 'granular'}},
  plugins: [
    ['expo-splash-screen', {image: './assets/splash.png', imageWidth: 160, backgroundColor: '#ffffff'}],
    ['expo-image-picker', {microphonePermission: false}],
    // The app adds pictures to the library and picks them through the system's own picker: it never reads there.
    ['expo-media-library', {granularPermissions: []}],
    // Keeps the tokens out of the system's backups, where they could not be read back.
    ['expo-secure-store', {faceIDPermission: false}],
  ],
};

export default withPushServices(withReleaseKey(withLargeStore(config)));
