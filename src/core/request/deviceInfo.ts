import AsyncStorage from '@react-native-async-storage/async-storage';
import {Dimensions} from 'react-native';
import {getDeviceFacts, getDeviceUniqueId} from '@/device/deviceInfo';
import {getSystemVersion} from '@/device/system';
import {getEnvVar} from '../env';

/** Sent with every request to the backend. */
export type DeviceInfoHeaders = Record<
  'X-Device-Id' | 'X-Platform' | 'X-OS' | 'X-App-Version' | 'X-Device-Info',
  string
>;

const DEVICE_ID_KEY = '@quenmark/device-id';

const getAppVersion = () => getEnvVar('EXPO_PUBLIC_MOBILE_APP_VERSION') || '1.0.0';

/** A random id; it only tells devices apart, so the ordinary random source will do. */
export function generateUUID(): string {
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, place => {
    const digit = Math.floor(Math.random() * 16);
    return (place === 'x' ? digit : (digit % 4) + 8).toString(16);
  });
}

async function getNativeDeviceId(): Promise<string> {
  try {
    const id = await getDeviceUniqueId();
    if (id) return id;
  } catch (failure) {
    console.warn('[DeviceInfo] Device information is not available:', failure);
  }
  try {
    const stored = await AsyncStorage.getItem(DEVICE_ID_KEY);
    // With other characters in a header no request would leave.
    if (stored && /^[!-~]+$/.test(stored)) return stored;
    const id = generateUUID();
    await AsyncStorage.setItem(DEVICE_ID_KEY, id);
    return id;
  } catch (failure) {
    console.warn('[DeviceInfo] The device store is not available, using a temporary id:', failure);
    return `temp-${generateUUID()}`;
  }
}

/** `Intl` makes the engine look through all its languages first, which takes a cheap phone 100 ms. */
const getTimeZone = () =>
  'Temporal' in globalThis ? Temporal.Now.timeZoneId() : Intl.DateTimeFormat().resolvedOptions().timeZone;

async function getNativeDeviceDetail() {
  const {width, height} = Dimensions.get('window');
  // The backend reads the fields in this order.
  const detail = {
    brand: 'Unknown',
    model: 'Unknown',
    os_version: String(getSystemVersion()),
    build_number: getAppVersion(),
    timezone: getTimeZone(),
    is_emulator: false,
    screen_width: width,
    screen_height: height,
  };
  try {
    return {...detail, ...getDeviceFacts()};
  } catch (failure) {
    console.warn('[DeviceInfo] Failed to get detailed device info:', failure);
    return detail;
  }
}

export async function getDeviceInfoHeaders(): Promise<DeviceInfoHeaders> {
  const [deviceId, detail] = await Promise.all([getNativeDeviceId(), getNativeDeviceDetail()]);
  return {
    'X-Device-Id': deviceId,
    'X-Platform': 'native',
    'X-OS': 'android',
    'X-App-Version': getAppVersion(),
    'X-Device-Info': encodeURIComponent(JSON.stringify(detail)),
  };
}

let cachedHeaders: Promise<DeviceInfoHeaders> | null = null;

/** Computed once for the life of the process; the first calls share the one computation. */
export function getCachedDeviceInfoHeaders(): Promise<DeviceInfoHeaders> {
  cachedHeaders ??= getDeviceInfoHeaders();
  return cachedHeaders;
}

/** For code around the app. */
export function clearDeviceInfoCache(): void {
  cachedHeaders = null;
}
