import {lazyComponent} from '@/ui/lazyComponent';
import {RetryUnseen} from '@/ui/states/RetryUnseen';

/** The visitor of a share link opens none of them. */
export const MessageSheets = lazyComponent(async () => (await import('./AllSheets')).AllSheets, {
  Waiting: () => null,
  Failure: RetryUnseen,
});

export const preloadMessageSheets = MessageSheets.preload;
