import * as Application from 'expo-application';
import * as Device from 'expo-device';
import {getCalendars} from 'expo-localization';
import {getRuntimeSystemName} from './system';

/** What the device's maker and its system say about it; what they leave out is missing. */
export interface DeviceFacts {
  brand?: string;
  model?: string;
  os_version?: string;
  build_number?: string;
  timezone?: string;
  is_emulator?: boolean;
}

/** An id that stays with the device, or null where the system gives none. */
export async function getDeviceUniqueId(): Promise<string | null> {
  return getRuntimeSystemName() === 'ios' ? Application.getIosIdForVendorAsync() : Application.getAndroidId();
}

export function getDeviceFacts(): DeviceFacts {
  const timezone = getCalendars()[0]?.timeZone;
  return {
    ...(Device.brand && {brand: Device.brand}),
    ...(Device.modelName && {model: Device.modelName}),
    ...(Device.osVersion && {os_version: Device.osVersion}),
    ...(Application.nativeBuildVersion && {build_number: Application.nativeBuildVersion}),
    ...(timezone && {timezone}),
    is_emulator: !Device.isDevice,
  };
}
