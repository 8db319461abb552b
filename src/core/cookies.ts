// In memory only, and apart from the browser's own cookies.
const cookies = new Map<string, string>();

/** Null for a cookie that is not set and for an empty one. */
export async function getCookieValue(name: string): Promise<string | null> {
  return cookies.get(name) || null;
}

export async function setCookieValue(name: string, value: string): Promise<void> {
  cookies.set(name, value);
}

export async function removeCookieValue(name: string): Promise<void> {
  cookies.delete(name);
}
