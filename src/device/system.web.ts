import type {SystemName} from './system';

// The phone build runs in a browser too, for trials. There it takes itself for an Android phone,
// so that every screen is the one that the phone shows.
const posesAsPhone = process.env.EXPO_PUBLIC_APP_FORM === 'phone';

const POSED_API_LEVEL = 35;

export const getSystemName = (): SystemName => (posesAsPhone ? 'android' : 'web');

export const getRuntimeSystemName = (): SystemName => 'web';

export const getSystemVersion = (): number | string => (posesAsPhone ? POSED_API_LEVEL : '');

export const isNativeRuntime = (): boolean => posesAsPhone;

export const HAS_NATIVE_ANIMATIONS = false;
