import {browserStorage} from '../storage/adapters/storedText';

const STORED_AS = 'wanted-path';

/** For somebody who has yet to sign in, maybe by way of another site. */
export const rememberWantedPath = (path: string): void =>
  browserStorage('sessionStorage')?.setItem(STORED_AS, path);

/** Where the link led that the user had opened before the sign-in. It counts once. */
export function takeWantedPath(): string | undefined {
  const storage = browserStorage('sessionStorage');
  const path = storage?.getItem(STORED_AS);
  storage?.removeItem(STORED_AS);
  return path ?? undefined;
}
