const DRIVE_PREFIX = /^\/[a-z]:(?=\/)/i;
// Sign-in links carry their session behind "#" as pairs of names and values.
const PAIRS = /^[^/?]*=/;

/** The browser tab or desktop window that the app runs in. The phone has a `window`, but no address. */
export const hasHostingPage = (): boolean => typeof window !== 'undefined' && Boolean(window.location);

export const withLeadingSlash = (path: string): string => (path.startsWith('/') ? path : `/${path}`);

/** A page opened from a file shows its drive in front of the route: "/C:/chat". */
export const withoutDrivePrefix = (route: string): string => route.replace(DRIVE_PREFIX, '');

/** The route behind the "#" of the address, with its query. Empty when none stands there. */
export function parseWebHashRoute(): string {
  const fragment = hasHostingPage() ? window.location.hash.slice(1) : '';
  return !fragment || PAIRS.test(fragment) ? '' : withLeadingSlash(withoutDrivePrefix(fragment));
}

/** Whether routes are written behind the "#" instead of into the path. */
export const isHashMode = (): boolean => window.location.protocol === 'file:' || parseWebHashRoute() !== '';

export function normalizeWebRoutePath(path: string): string {
  const [bare = ''] = path.trim().split(/[?#]/, 1);
  return bare && withLeadingSlash(bare);
}

export function getRawPathFromWindow(): string {
  return hasHostingPage() ? parseWebHashRoute() || window.location.pathname || '/' : '';
}

export const getNormalizedWebPathFromWindow = (): string => normalizeWebRoutePath(getRawPathFromWindow());
