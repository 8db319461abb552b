import type {AuthData} from '@/core/session/types';

/** What signing in needs of the app around it. */
export interface LoginSurroundings {
  session: AuthData | null;
  setSession(session: AuthData): Promise<void>;
  /** A phone's browser, where each screen has a web path too. */
  isMobileWeb: boolean;
  openPath(path: string): void;
}

const wait = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms));

/** Stores the session; the pause lets every store start its loads before the next screen asks for them. */
export async function commitLoginSession(around: LoginSurroundings, session: AuthData): Promise<void> {
  try {
    await around.setSession(session);
  } catch (failure) {
    console.error('Failed to set auth storage:', failure);
    throw failure;
  }
  await wait(500);
}

export async function finishLoginNavigation(around: LoginSurroundings): Promise<void> {
  await wait(600);
  if (around.isMobileWeb) around.openPath('/chat');
}
