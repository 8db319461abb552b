/** The seller's sign-in lives in the cookies of the web view. Nothing here ever fails: it logs. */
import AsyncStorage from '@react-native-async-storage/async-storage';
import {getWebViewConfig, isIOS} from '@/core/platform';
import {failureText} from '@/core/request/failureText';
import {askShell, hasShellCalls} from '@/device/desktopShell';
import {
  clearPageCookies,
  readPageCookies,
  setPageCookie,
  type PageCookie,
} from '@/device/browsing/pageCookies';
import {getSecureItem, removeSecureItem, setSecureItem} from '@/device/secureItems';
import type {HostPlatform} from './calls/deliver';
import {ONETALK_SITES} from './sites';

interface Host {
  platform: HostPlatform;
}

/** In the system's key store, since the cookies are as good as the seller's password. It takes no ":" in a key. */
const SAVED_COOKIES_KEY = 'OneTalk.sessionCookies';
/** Where a device may still hold them as plain text. */
const PLAIN_COOKIES_KEY = 'OneTalk:sessionCookies';
const COOKIE_LIFE_MS = 30 * 24 * 60 * 60 * 1000;

const partition = () => getWebViewConfig('desktop').partition;

/** Signs the seller out of the page. */
export async function clearAllCacheAndState({platform}: Host): Promise<void> {
  const tag = '[OneTalk:clearAllCacheAndState]';
  console.info(`${tag} Clearing state due to logout event`);
  try {
    if (platform === 'app') {
      await clearPageCookies();
      await Promise.all([
        removeSecureItem(SAVED_COOKIES_KEY),
        AsyncStorage.removeItem(PLAIN_COOKIES_KEY),
      ]).catch((failure: unknown) =>
        console.warn(`${tag} Failed to remove the saved cookies:`, failureText(failure)),
      );
    } else await askShell('clear-webview-storage', partition());
    console.info(`${tag} State cleared successfully`);
  } catch (failure) {
    console.error(`${tag} Failed to clear state:`, failureText(failure));
  }
}

export async function restoreSessionCookies({platform}: Host): Promise<void> {
  if (platform !== 'desktop' || !hasShellCalls()) return;
  const tag = '[OneTalk:restoreSessionCookies]';
  console.debug(`${tag} Restoring existing session cookies`);
  try {
    const {success, convertedCount, error} = await askShell('restore-session-cookies', partition());
    if (!success) throw new Error(error);
    console.info(`${tag} Restored`, convertedCount, 'session cookies');
  } catch (failure) {
    console.error(`${tag} Failed to restore session cookies:`, failureText(failure));
  }
}

export async function setupCookiePersistence({platform}: Host): Promise<void> {
  const tag = '[OneTalk:setupCookiePersistence]';
  if (platform !== 'desktop' || !hasShellCalls()) {
    console.debug(`${tag} Cookie persistence not available - not in desktop environment`);
    return;
  }
  console.debug(`${tag} Setting up cookie persistence listener via IPC`);
  try {
    const {success, error} = await askShell('setup-cookie-persistence', partition());
    if (success) console.info(`${tag} Cookie persistence listener setup completed via IPC`);
    else console.error(`${tag} Failed to setup cookie persistence via IPC:`, error);
  } catch (failure) {
    console.error(`${tag} Failed to setup cookie persistence:`, failureText(failure));
  }
}

const hostOf = (origin: string) => new URL(origin).hostname;

/** The domain above both sites, with its leading dot. */
const parentDomain = () => hostOf(ONETALK_SITES.inbox).replace(/^[^.]+/, '');

function addressOf({secure, domain, path}: PageCookie) {
  const host = (domain || parentDomain()).replace(/^\./, 'www.');
  return `${secure === false ? 'http' : 'https'}://${host}${path || '/'}`;
}

/** iOS drops session cookies with the process. This gives them a month, and saves them. */
export async function syncCookiesToWKWebView(): Promise<void> {
  if (!isIOS()) return;
  try {
    if ((await readPageCookies(ONETALK_SITES.inbox)).length === 0) return;
    const cookies = await readPageCookies();
    const inAMonth = new Date(Date.now() + COOKIE_LIFE_MS).toISOString();
    await Promise.allSettled(
      cookies.map(cookie =>
        setPageCookie(addressOf(cookie), {...cookie, expires: cookie.expires || inAMonth}),
      ),
    );
    const saved = cookies.filter(cookie => !cookie.expires).map(savedFormOf);
    if (saved.length > 0) await setSecureItem(SAVED_COOKIES_KEY, JSON.stringify(saved));
  } catch (failure) {
    console.error('[OneTalk:syncCookiesToWKWebView] Failed to sync cookies:', failureText(failure));
  }
}

/** Puts back on iOS what `syncCookiesToWKWebView` saved. */
export async function restoreMobileSessionCookies(): Promise<void> {
  if (!isIOS()) return;
  const tag = '[OneTalk:restoreMobileSessionCookies]';
  try {
    const saved: unknown = JSON.parse((await getSecureItem(SAVED_COOKIES_KEY)) ?? '[]');
    if (!Array.isArray(saved) || saved.length === 0) return;
    const outcomes = await Promise.allSettled(
      saved.map(async (cookie: PageCookie) => {
        // The inbox's address cannot set a cookie of the login site, but one that both get.
        const isOfLoginSite = cookie.domain?.replace(/^\./, '') === hostOf(ONETALK_SITES.login);
        const domain = isOfLoginSite ? parentDomain() : cookie.domain;
        await setPageCookie(ONETALK_SITES.inbox, {...savedFormOf(cookie), domain});
      }),
    );
    console.info(
      `${tag} Restored`,
      outcomes.filter(({status}) => status === 'fulfilled').length,
      'session cookies',
    );
  } catch {
    // Without the failure: a parser quotes the text that it could not read.
    console.error(`${tag} Failed to read the saved session cookies`);
  }
}

function savedFormOf({name, value, domain, path, secure, httpOnly, version}: PageCookie): PageCookie {
  return {name, value, domain, path: path || '/', secure, httpOnly, version};
}
