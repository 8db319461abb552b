import type {AuthData} from '@/core/session/types';
import type {MobileRouteName} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import type {LoginContext} from './LoginContext';

/** What signing in needs of the app around it. */
export interface LoginSurroundings {
  session: AuthData | null;
  setSession(session: AuthData): Promise<void>;
  /** A phone's browser, where each screen has a web path too. */
  isMobileWeb: boolean;
  openPath(path: string): void;
}

/** How each subject of the login store reads and changes the whole. */
export interface LoginAccess {
  get(): LoginContext;
  set(changes: Partial<LoginContext>): void;
  around(): LoginSurroundings;
}

export const showFailure = ({set}: LoginAccess, errorMessage: string) => set({showError: true, errorMessage});
export const hideFailure = ({set}: LoginAccess) => set({showError: false});

export function openScreen(
  {around}: LoginAccess,
  navigation: MobileNavigation | undefined,
  {name, path}: {name: MobileRouteName; path: string},
): void {
  navigation?.navigate(name);
  if (around().isMobileWeb) around().openPath(path);
}
