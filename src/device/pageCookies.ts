import CookieManager from '@preeternal/react-native-cookie-manager';

/** Forgets every cookie of the embedded web pages, which signs the user out of them. */
export async function clearPageCookies(): Promise<void> {
  await CookieManager.clearAllStores();
}
