import type {LoginStatusMessage} from '../../protocol';
import {sendToHost} from '../ground/channel';
import {find, textOf} from '../ground/dom';
import {globals, sellerId} from '../ground/globals';
import {guarded} from '../ground/guarded';
import {logOf} from '../ground/log';
import {isOnSite, type Sites} from '../ground/sites';
import {getListContainer} from '../list/listElements';
import {ACCOUNT} from '../selectors';

const CHECK_EVERY_MS = 2000;

const log = logOf('startLoginCheck');

function checkIfLoggedIn(): boolean {
  const {aliId} = globals;
  return Boolean(getListContainer() || (typeof aliId === 'string' ? aliId.trim() : aliId));
}

function getUserInfo(): Pick<LoginStatusMessage, 'aliId' | 'name'> {
  const [, ...afterColon] = textOf(find(ACCOUNT.label)).split(':');
  return {aliId: sellerId(), name: afterColon.join(':').trim() || undefined};
}

function sendLoginStatus(isLoggedIn: boolean): void {
  const lastLoginStatus = globals.__oneTalkMemoryCache?.lastLoginStatus ?? null;
  if (lastLoginStatus === isLoggedIn) return;
  logOf('sendLoginStatus').log(
    'preparing message, isLoggedIn:',
    isLoggedIn,
    'lastLoginStatus:',
    lastLoginStatus,
  );
  globals.__oneTalkMemoryCache = {lastLoginStatus: isLoggedIn};

  const account = isLoggedIn ? (guarded('getUserInfo', getUserInfo) ?? {aliId: globals.aliId}) : {};
  const text = JSON.stringify({type: 'LOGIN_STATUS', isLoggedIn, ...account});
  if (!sendToHost(text)) console.log(`one talk login status: ${text}`);
}

function checkAndReport(): boolean {
  const isLoggedIn = guarded('checkIfLoggedIn', checkIfLoggedIn) ?? false;
  guarded('sendLoginStatus', () => sendLoginStatus(isLoggedIn));
  if (isLoggedIn) globals.__oneTalkLoginCheckStopped = true;
  return isLoggedIn;
}

function stopChecking(): void {
  clearInterval(globals.__loginCheckInterval);
  globals.__loginCheckInterval = undefined;
}

/** The sheet has no back button, so a page that has strayed from both sites is brought home. */
function autoRedirectOnNotLoggedIn(sites: Sites): void {
  if (isOnSite(sites.login) || isOnSite(sites.inbox)) return;
  log.log('not logged in, redirect to OneTalk main page');
  location.href = sites.mainPage;
}

/** Reports whether the seller is signed in, and watches until he is. */
export function startLoginCheck(sites: Sites): void {
  log.log('start');
  stopChecking();
  if (globals.__oneTalkLoginCheckStopped) return log.log('already stopped (user already logged in)');
  if (checkAndReport()) return log.log('user logged in, stop polling');

  globals.__loginCheckInterval = window.setInterval(() => {
    if (checkAndReport()) {
      log.log('login detected, stop polling');
      stopChecking();
    } else {
      guarded('startLoginCheck', () => autoRedirectOnNotLoggedIn(sites), 'autoRedirectOnNotLoggedIn error:');
    }
  }, CHECK_EVERY_MS);
}
