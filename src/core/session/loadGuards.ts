// Three values of the running app that settle races around the session:
// between a load and a sign-in, and between a refused request and a session that is just being put in place.
let generation = 0;
let isLoading = false;
let isHydrating = false;

/** Called whenever the session is set or cleared: a load that began earlier then drops what it read. */
export const bumpAuthLoadGeneration = (): number => ++generation;
export const getAuthLoadGeneration = (): number => generation;

export function setAuthSessionLoading(flag: boolean): void {
  isLoading = flag;
}

/** While a session handed over by a link is being applied. */
export function setAuthSessionHydrating(flag: boolean): void {
  isHydrating = flag;
}

/** While true, a refused request must not send the user to the sign-in screen. */
export const shouldSuppressUnauthorizedRedirect = (): boolean => isLoading || isHydrating;
