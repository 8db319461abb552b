import {find} from '../ground/dom';
import {guarded} from '../ground/guarded';
import {logOf} from '../ground/log';
import {isOnSite, type Sites} from '../ground/sites';
import {ACCOUNT} from '../selectors';

const LOOK_EVERY_MS = 1000;
const GIVE_UP_AFTER_MS = 30_000;

const log = logOf('focusLoginForm');

/** The login site is made for a desk: on a phone its form lies far below the fold, and comes late. */
export function focusLoginForm(sites: Sites): void {
  if (!isOnSite(sites.login)) return;
  const start = Date.now();
  const looking = window.setInterval(() => {
    if (Date.now() - start > GIVE_UP_AFTER_MS) {
      clearInterval(looking);
      // Where both sites are one host, this is the inbox, and no form is due.
      if (!isOnSite(sites.inbox)) log.warn('stop after timeout');
      return;
    }
    const form = find(ACCOUNT.loginForm);
    if (!form) return;
    clearInterval(looking);
    const scroll = () => {
      form.scrollIntoView({block: 'center', behavior: 'auto'});
      log.log('login form scrolled into view');
    };
    guarded('focusLoginForm', scroll, 'scroll error:');
  }, LOOK_EVERY_MS);
}
