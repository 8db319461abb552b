import CookieManager, {type Cookie} from '@preeternal/react-native-cookie-manager';

/** Forgets every cookie of the embedded web pages, which signs the user out of them. */
export async function clearPageCookies(): Promise<void> {
  await CookieManager.clearAllStores();
}

export type PageCookie = Cookie;

const WEB_VIEW_STORE = {iosCookieStore: 'webKit'} as const;

/** The cookies that an address gets; without one all of them, which only iOS tells. */
export async function readPageCookies(address?: string): Promise<readonly PageCookie[]> {
  return address
    ? CookieManager.getAsArray(address, WEB_VIEW_STORE)
    : CookieManager.getAllAsArray(WEB_VIEW_STORE);
}

export async function setPageCookie(address: string, cookie: PageCookie): Promise<void> {
  await CookieManager.set(address, cookie, WEB_VIEW_STORE);
}
