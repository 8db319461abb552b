/** Everything that keeps values on the device, under one name space. */
export {getGlobalStorageManager as default} from '@/core/storage/instances';

export * from '@/around/useAuthStorage';
export * from '@/core/storage/AuthTokenStorage';
export * from '@/core/storage/StorageManager';
export * from '@/core/storage/crypto';
export * from '@/core/storage/errors';
export * from '@/core/storage/hooks';
export * from '@/core/storage/instances';
export * from '@/core/storage/items';
export * from '@/core/storage/keys';
export * from '@/around/useStorageSync';
export * from '@/state/chat/chatCardSidebarCache';
export type * from '@/core/session/types';
export type * from '@/core/storage/types';
