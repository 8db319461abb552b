import * as SecureStore from 'expo-secure-store';

// Opening the key store takes milliseconds and every request asks for the token,
// so a value is read once and kept. Nobody else writes these items.
const known = new Map<string, string | null>();

const SECOND_TRIES_MS = [100, 500];

/**
 * After a phone's start its key store may not answer at once. The token would seem missing, and the user be signed
 * out.
 */
async function readPatiently(key: string): Promise<string | null> {
  for (const pauseMs of SECOND_TRIES_MS) {
    try {
      return await SecureStore.getItemAsync(key);
    } catch {
      await new Promise(resolve => setTimeout(resolve, pauseMs));
    }
  }
  return SecureStore.getItemAsync(key);
}

/** Small secrets in the system's key store. Keys consist of letters, digits, ".", "-" and "_". */
export async function getSecureItem(key: string): Promise<string | null> {
  const kept = known.get(key);
  if (kept !== undefined) return kept;
  const value = await readPatiently(key);
  // A value that was written during the read is the newer one.
  if (!known.has(key)) known.set(key, value);
  return known.get(key) ?? null;
}

export async function setSecureItem(key: string, value: string): Promise<void> {
  known.delete(key);
  await SecureStore.setItemAsync(key, value);
  known.set(key, value);
}

export async function removeSecureItem(key: string): Promise<void> {
  known.delete(key);
  await SecureStore.deleteItemAsync(key);
  known.set(key, null);
}
