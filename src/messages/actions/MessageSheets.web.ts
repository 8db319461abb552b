import {lazyComponent} from '@/ui/lazyComponent';
import {RetryUnseen} from '@/ui/states/RetryUnseen';

/** Loaded with the first sheet: the visitor of a share link never opens one. */
export const MessageSheets = lazyComponent(async () => (await import('./AllSheets')).AllSheets, {
  Waiting: () => null,
  Failure: RetryUnseen,
});

export const preloadMessageSheets = MessageSheets.preload;
