import {ELSEWHERE_PATH, INBOX_PATH, SESSION_COOKIE, SIGN_IN_PATH} from '../places.ts';

const PATHS = {inbox: INBOX_PATH, signin: SIGN_IN_PATH, other: ELSEWHERE_PATH};
const TICKET = '?ticket';

/** Opened alone, each site has a host of its own; in the app they share the app's. */
const hasOwnHosts = () => location.hostname.endsWith('.localhost');

export function addressOf(site: keyof typeof PATHS): string {
  return (hasOwnHosts() ? `http://${site}.localhost:${location.port}` : location.origin) + PATHS[site];
}

function setCookie(seconds: number): void {
  document.cookie = `${SESSION_COOKIE}=1; path=/; max-age=${seconds}`;
}

const A_MONTH_S = 30 * 24 * 3600;

export function isSignedIn(): boolean {
  if (location.search === TICKET) {
    setCookie(A_MONTH_S);
    history.replaceState(null, '', `${INBOX_PATH}#/`);
  }
  return document.cookie.split('; ').includes(`${SESSION_COOKIE}=1`);
}

/** One host cannot set another's cookie, so the inbox is handed a ticket. */
export function signIn(): void {
  location.replace(`${addressOf('inbox')}${TICKET}#/`);
}

export function signOut(): void {
  setCookie(0);
  location.reload();
}
