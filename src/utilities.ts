/** The settings and the small helpers that screens all over the app use, under one name space. */
export * from '@/around/classNames';
export * from '@/core/clipboard';
export * from '@/around/cookies';
export * from '@/core/env';
export * from '@/core/eventBus';
export * from '@/core/webSite';
export * from '@/core/images';
export * from '@/core/request/deviceInfo';
export * from '@/core/text';
export * from '@/core/time';
export * from '@/core/toast';
export * from '@/ui/pictures/captureShareImage';
export * from '@/ui/saveFileCrossPlatform';
export * from '@/ui/tokens';
