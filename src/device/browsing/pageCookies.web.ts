import type {PageCookie} from './pageCookies';

/**
 * The frames share the browser's cookies with everything else in it. The app can reach those of its own
 * origin that scripts may see; other sites' cookies are the browser's alone.
 */
export async function clearPageCookies(): Promise<void> {
  for (const cookie of document.cookie.split('; ')) {
    const name = cookie.split('=', 1)[0];
    if (name) document.cookie = `${name}=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=/`;
  }
}

/** The browser keeps a frame's cookies by itself, and shows no page their particulars. */
export const readPageCookies = async (): Promise<readonly PageCookie[]> => [];

export async function setPageCookie(): Promise<void> {}
