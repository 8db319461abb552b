import type {DeviceFacts} from './deviceInfo';

/** A browser tells nobody which device it runs on. */
export const getDeviceUniqueId = (): Promise<string | null> => Promise.resolve(null);

export const getDeviceFacts = (): DeviceFacts => ({});
