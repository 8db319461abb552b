import {isShellPage} from '@/device/desktopShell';
import {getRuntimeSystemName} from '@/device/system';
import {DesktopStorageAdapter} from './adapters/DesktopStorageAdapter';
import {MobileStorageAdapter} from './adapters/MobileStorageAdapter';
import {WebStorageAdapter} from './adapters/WebStorageAdapter';
import {AuthTokenStorageImpl} from './AuthTokenStorage';
import {StorageKeyManagerImpl} from './keys';
import {StorageManagerImpl} from './StorageManager';
import type {StorageAdapter, StorageConfig, StorageManager} from './types';

type StoragePlatform = 'mobile' | 'web' | 'desktop';

const MIB = 1024 * 1024;
const DAY_MS = 86_400_000;

const MAX_SIZES: Record<string, number> = {mobile: 50 * MIB, web: 5 * MIB, desktop: 100 * MIB};

/** The platform whose stores hold the data: that of the runtime, whatever the app poses as. */
export function getCurrentPlatform(): StoragePlatform {
  const system = getRuntimeSystemName();
  if (system === 'ios' || system === 'android') return 'mobile';
  // The shell runs the web build.
  if (isShellPage()) return 'desktop';
  if (system === 'web') return 'web';
  return typeof window === 'undefined' ? 'mobile' : 'web';
}

export function createDefaultStorageConfig(platform: string): StorageConfig {
  const isDesktop = platform === 'desktop';
  return {
    defaultType: 'local',
    defaultNamespace: 'app',
    enableEncryption: isDesktop,
    enableCompression: isDesktop,
    maxSize: MAX_SIZES[platform] ?? 10 * MIB,
    cleanupInterval: DAY_MS,
    debug: false,
  };
}

function createAdapter(platform: string): StorageAdapter {
  if (platform === 'mobile') return new MobileStorageAdapter();
  if (platform === 'desktop') return new DesktopStorageAdapter();
  if (platform !== 'web') console.warn(`Unknown platform: ${platform}, using web adapter`);
  return new WebStorageAdapter();
}

export const createStorageManager = (platform: string, config: StorageConfig): StorageManagerImpl =>
  new StorageManagerImpl(createAdapter(platform), new StorageKeyManagerImpl(), config);

export const createAuthTokenStorage = (manager: StorageManager): AuthTokenStorageImpl =>
  new AuthTokenStorageImpl(manager);

let manager: StorageManagerImpl | undefined;
let authTokenStorage: AuthTokenStorageImpl | undefined;

export function getGlobalStorageManager(): StorageManagerImpl {
  const platform = getCurrentPlatform();
  return (manager ??= createStorageManager(platform, createDefaultStorageConfig(platform)));
}

/** The one store of the signed-in session. */
export const getGlobalAuthTokenStorage = (): AuthTokenStorageImpl =>
  (authTokenStorage ??= createAuthTokenStorage(getGlobalStorageManager()));

/** Forgets both; the next calls make new ones. For code around the app. */
export function resetGlobalStorageInstances(): void {
  manager = undefined;
  authTokenStorage = undefined;
}
