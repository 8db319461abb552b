// Browsers have no key store for pages: local storage is what there is.

export async function getSecureItem(key: string): Promise<string | null> {
  return localStorage.getItem(key);
}

export async function setSecureItem(key: string, value: string): Promise<void> {
  localStorage.setItem(key, value);
}

export async function removeSecureItem(key: string): Promise<void> {
  localStorage.removeItem(key);
}
