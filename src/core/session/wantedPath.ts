import {browserStorage} from '../storage/adapters/storedText';

const STORED_AS = 'wanted-path';
const storage = () => browserStorage('sessionStorage');

/** Keeps the path to open after a sign-in, maybe on another site. Without a `userId` it is for whoever signs in. */
export function rememberWantedPath(path: string, userId = ''): void {
  try {
    storage()?.setItem(STORED_AS, `${userId} ${path}`);
  } catch (failure) {
    // A full store. The sign-in then leads to the chats.
    console.log('The wanted path is not kept:', failure);
  }
}

export const hasWantedPath = (): boolean => !!storage()?.getItem(STORED_AS);

/** Gives it once: later sign-ins begin with the chats. */
export function takeWantedPath(userId: string): string | undefined {
  const [owner, path] = storage()?.getItem(STORED_AS)?.split(' ') ?? [];
  storage()?.removeItem(STORED_AS);
  return !owner || owner === userId ? path : undefined;
}
