import type {ExpoConfig} from 'expo/config';
import {withGradleProperties} from 'expo/config-plugins';
import {version} from './package.json';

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
    versionCode: 1,
    adaptiveIcon: {foregroundImage: './assets/app/adaptive_icon.png', backgroundColor: '#40D2BF'},
  },
  ios: {bundleIdentifier: 'com.tessaly.app'},
  web: {bundler: 'metro', output: 'single', name: 'Tessaly', lang: 'zh-CN', favicon: './assets/app/icon.png'},
  plugins: [
    ['expo-splash-screen', {image: './assets/splash.png', imageWidth: 160, backgroundColor: '#ffffff'}],
    ['expo-image-picker', {microphonePermission: false}],
    // The app adds pictures to the library and picks them through the system's own picker: it never reads there.
    ['expo-media-library', {granularPermissions: []}],
    // Keeps the tokens out of the system's backups, where they could not be read back.
    ['expo-secure-store', {faceIDPermission: false}],
  ],
};

// The chat caches share one store with everything else that the app keeps, and Android's default is 6 MB.
export default withGradleProperties(config, project => {
  project.modResults.push({type: 'property', key: 'AsyncStorage_db_size_in_MB', value: '50'});
  return project;
});
