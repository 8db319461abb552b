export interface AuthorisationWindow {
  /** Leads the window to the provider. Gives the token that it comes back with, or nothing once it is closed. */
  authorise(address: string): Promise<string | undefined>;
  close(): void;
}

/** An app has no windows beside its own. */
export const openAuthorisationWindow = (): AuthorisationWindow | undefined => undefined;

export const isAuthorisationWindow = (): boolean => false;
