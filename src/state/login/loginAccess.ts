import type {AuthData} from '@/core/session/types';
import {DESTINATIONS, type Destination} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {ROUTES} from '@/core/constants';
import type {SimpleNavigation} from '@/navigation/simpleNavigation';
import type {LoginContext} from './LoginContext';

/** What signing in needs of the app around it. */
export interface LoginSurroundings {
  session: AuthData | null;
  setSession(session: AuthData): Promise<void>;
  isCompact: boolean;
  /** Empty on the phone. */
  currentPath: SimpleNavigation['getCurrentRoute'];
  openPath: SimpleNavigation['navigate'];
}

/** How each subject of the login store reads and changes the whole. */
export interface LoginAccess {
  get(): LoginContext;
  set(changes: Partial<LoginContext>): void;
  around(): LoginSurroundings;
  /** The session of an account that awaits its activation. No screen gets to see it. */
  held: {authDataTemp: AuthData | null};
}

export const showFailure = ({get}: LoginAccess, text: string) => get().showFailure(text);
export const hideFailure = ({set}: LoginAccess) => set({showError: false});

export function openScreen(
  {around}: LoginAccess,
  navigation: MobileNavigation | undefined,
  {screen, path}: Destination,
): void {
  const {isCompact, currentPath, openPath} = around();
  // The card of a wide window shows the code as a step of its own.
  const isOnCard = !isCompact && currentPath() === ROUTES.LOGIN && path === ROUTES.OTP_CODE;
  if (navigation) navigation.navigate(screen);
  else if (!isOnCard) openPath(path);
}

/**
 * Nobody signs in over a session: that would make a second account, and give it the number that was to be bound to the
 * first. Tells whether there is one.
 */
export function leadOn(access: LoginAccess, navigation: MobileNavigation | undefined): boolean {
  if (!access.around().session) return false;
  openScreen(access, navigation, DESTINATIONS.chatList);
  return true;
}
