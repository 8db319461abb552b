// In memory only, and apart from the browser's own cookies.
const cookies = new Map<string, string>();

/** Null for a cookie that is not set and for an empty one. For code around the app. */
export async function getCookieValue(name: string): Promise<string | null> {
  return cookies.get(name) || null;
}

/** For code around the app. */
export async function setCookieValue(name: string, value: string): Promise<void> {
  cookies.set(name, value);
}

/** For code around the app. */
export async function removeCookieValue(name: string): Promise<void> {
  cookies.delete(name);
}
