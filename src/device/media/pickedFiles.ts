import {File} from 'expo-file-system';

/**
 * Keeps a picked file on the device until it is forgotten, and gives the address under which it can be read now:
 * nothing when it is gone. Here the picker has put a copy into the app's cache, which outlives the app and is the
 * system's to clear.
 */
export async function keepPickedFile(_key: string, uri: string): Promise<string | undefined> {
  return new File(uri).exists ? uri : undefined;
}

/** Without a key all of them. */
export async function forgetPickedFiles(_key?: string): Promise<void> {}
