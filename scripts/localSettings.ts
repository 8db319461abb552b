export type LocalSettings = Readonly<Record<string, string>>;

/** What a local build is served with, so that all of it can be tried. */
export const EVERYTHING_ON: LocalSettings = {
  EXPO_PUBLIC_EMAIL_ENABLED: 'true',
  EXPO_PUBLIC_ENABLE_WECHAT_LOGIN: 'true',
  EXPO_PUBLIC_JPUSH_APP_KEY: 'local',
};

/** Run before the app's own script, this adds to the settings table of a local build. */
export const settingsScript = (settings: LocalSettings): string =>
  `globalThis.LOCAL_SETTINGS = ${JSON.stringify(settings)};`;
