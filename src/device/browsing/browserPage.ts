/** An app is no page in a browser. */
export const IS_BROWSER_PAGE: boolean = false;

export const getUserAgent = (): string => '';

export const getCurrentPageUrl = (): string => '/download';

/** Tries an address that another app may answer, and tells whether one did. */
export async function leaveFor(_address: string): Promise<boolean> {
  return false;
}
