import type {ExpoConfig} from 'expo/config';
import {version} from './package.json';

const config: ExpoConfig = {
  name: 'Tessaly',
  slug: 'tessaly',
  version,
  scheme: 'tessaly',
  orientation: 'portrait',
  userInterfaceStyle: 'light',
  platforms: ['android', 'ios', 'web'],
  android: {package: 'com.tessaly.app', versionCode: 1},
  ios: {bundleIdentifier: 'com.tessaly.app'},
  web: {bundler: 'metro', output: 'single', name: 'Tessaly', lang: 'zh-CN'},
};

export default config;
