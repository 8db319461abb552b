/** The phone's back key reaches the navigation by itself. */
export function useSystemBack(_goBack: () => boolean): void {}
