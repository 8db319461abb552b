import type {LoginStatusMessage} from '../../protocol';
import {sendToHost, tellOfDocument} from '../ground/channel';
import {find, textOf} from '../ground/dom';
import {globals, sellerId} from '../ground/globals';
import {guarded} from '../ground/guarded';
import {logOf} from '../ground/log';
import {isOnSite, type Sites} from '../ground/sites';
import {getListContainer} from '../list/listElements';
import {ACCOUNT} from '../selectors';

const CHECK_EVERY_MS = 500;
/** A sign-in may pass another site, as for a security check, which leads on by itself. */
const LEAD_HOME_AFTER_MS = 2000;
/** An inbox that names nobody for so long, and leads nowhere either, waits for a sign-in of its own. */
const NAMELESS_MS = 45_000;

const log = logOf('startLoginCheck');

/** Undefined while the inbox has not said who is signed in: it leads to another address where nobody is. */
function checkIfLoggedIn(sites: Sites, startedAt: number): boolean | undefined {
  if (getListContainer() || sellerId()) return true;
  const isInbox = location.href.startsWith(sites.mainPage) && !find(ACCOUNT.loginForm);
  return isInbox && Date.now() - startedAt < NAMELESS_MS ? undefined : false;
}

function getUserInfo(): Pick<LoginStatusMessage, 'aliId' | 'name'> {
  const [, ...afterColon] = textOf(find(ACCOUNT.label)).split(':');
  return {aliId: sellerId(), name: afterColon.join(':').trim() || undefined};
}

function sendLoginStatus(isLoggedIn: boolean): void {
  const account = isLoggedIn ? (guarded('getUserInfo', getUserInfo) ?? {aliId: sellerId()}) : {};
  const text = JSON.stringify({type: 'LOGIN_STATUS', isLoggedIn, ...account});
  if (globals.__oneTalkMemoryCache?.lastLoginStatus === text) return;
  // The desktop's bridge may appear a moment after the page.
  if (!sendToHost(text)) return;
  globals.__oneTalkMemoryCache = {lastLoginStatus: text};
  logOf('sendLoginStatus').log('isLoggedIn:', isLoggedIn);
}

/** The sheet has no back button, so a page that has strayed from both sites is brought home. */
function autoRedirectOnNotLoggedIn(sites: Sites): void {
  if (isOnSite(sites.login) || isOnSite(sites.inbox)) return;
  log.log('not logged in, redirect to OneTalk main page');
  location.href = sites.mainPage;
}

/** Reports whether the seller is signed in, and as whom: both may become known long after the page's load. */
export function startLoginCheck(sites: Sites): void {
  log.log('start');
  clearInterval(globals.__loginCheckInterval);
  const startedAt = Date.now();
  const report = () => {
    guarded('tellOfDocument', tellOfDocument);
    const isLoggedIn = guarded('checkIfLoggedIn', () => checkIfLoggedIn(sites, startedAt));
    if (isLoggedIn !== undefined) guarded('sendLoginStatus', () => sendLoginStatus(isLoggedIn));
    return isLoggedIn;
  };
  report();
  let waitsSince = startedAt;
  globals.__loginCheckInterval = window.setInterval(() => {
    if (report() !== false || Date.now() - waitsSince < LEAD_HOME_AFTER_MS) return;
    // Each call starts the way home anew: at every check, and a slow line would never get there.
    waitsSince = Date.now();
    guarded('startLoginCheck', () => autoRedirectOnNotLoggedIn(sites), 'autoRedirectOnNotLoggedIn error:');
  }, CHECK_EVERY_MS);
}
