import {isDesktopShell} from '@/core/platform';
import {setOneTalkLoggedIn} from './loginState';
import {forgetSignIn} from './lostSignIn';
import {clearAllCacheAndState} from './sessionCookies';

let running: Promise<void> | undefined;

/**
 * Signs the seller out of the inbox, whether or not its page is loaded. A page that is loaded before this has
 * ended would still find the seller signed in.
 */
export function resetInbox(): Promise<void> {
  forgetSignIn();
  setOneTalkLoggedIn(false);
  running ??= clearAllCacheAndState({platform: isDesktopShell() ? 'desktop' : 'app'}).finally(() => {
    running = undefined;
  });
  return running;
}
