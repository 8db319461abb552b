import {Platform} from 'react-native';

export type SystemName = 'ios' | 'android' | 'web' | 'macos' | 'windows';

/** The system that the app behaves for. */
export const getSystemName = (): SystemName => Platform.OS;

/** The system that really runs the code, for technical choices such as where data is kept. */
export const getRuntimeSystemName = (): SystemName => Platform.OS;

/** The API level on Android, the version text elsewhere. */
export const getSystemVersion = (): number | string => Platform.Version;

/** Whether the app runs as a native phone app. */
export const isNativeRuntime = (): boolean => globalThis.navigator?.product === 'ReactNative';

/** Whether the system runs animations beside the app's own logic. */
export const HAS_NATIVE_ANIMATIONS: boolean = true;
