/** Empty unless the build is given one. The services' native parts are linked only with it. */
export const PUSH_KEY = process.env.EXPO_PUBLIC_JPUSH_APP_KEY ?? '';

/** Notifications, one-tap sign-in, and the core that both stand on. */
export const PUSH_PACKAGES = ['jcore-react-native', 'jpush-react-native', 'jverification-react-native'];
