import type {AuthData} from './session/types';

/** A session that came with a link, and where the link leads. */
export interface HandOver {
  authData: AuthData;
  redirectPath: string;
}

const DEFAULT_SITE = 'https://www.quenmark.example';

// Only there to tell whether a path stays on its own site.
const OWN_ORIGIN = 'https://own.invalid';

/** The address of the web site. The setting may name a bare host, or bring its scheme along. */
export function normalizeWebDomain(domain?: string | null): string {
  const address = domain?.trim().replace(/\/+$/, '');
  if (!address) return DEFAULT_SITE;
  return /^https?:\/\//i.test(address) ? address : `https://${address}`;
}

/** Browsers take more than "//" for the start of another host, so they are asked themselves. */
function staysOnSite(path: string): boolean {
  try {
    return new URL(path, OWN_ORIGIN).origin === OWN_ORIGIN;
  } catch {
    return false;
  }
}

function normalizeRedirectPath(path?: string | null): string {
  if (!path) return '/';
  const absolute = path.startsWith('/') ? path : `/${path}`;
  return staysOnSite(absolute) ? absolute : '/';
}

function serializeAuthData({accessToken, refreshToken, userId, expiresAt}: AuthData): string {
  return JSON.stringify({accessToken, refreshToken, userId, expiresAt: expiresAt.toISOString()});
}

const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';

/** With other characters it could not be sent in a header, so no server would refuse it and end the broken session. */
const isToken = (value: unknown): value is string => typeof value === 'string' && /^[!-~]+$/.test(value);

function parseAuthData(text: string | null): AuthData | null {
  if (!text) return null;
  try {
    const {accessToken, refreshToken, userId, expiresAt} = JSON.parse(text) as Record<string, unknown>;
    const expiry = new Date(typeof expiresAt === 'string' || typeof expiresAt === 'number' ? expiresAt : NaN);
    if (!isToken(accessToken) || !isText(refreshToken) || !isText(userId) || Number.isNaN(expiry.getTime())) {
      return null;
    }
    return {accessToken, refreshToken, userId, expiresAt: expiry};
  } catch {
    return null;
  }
}

/**
 * A link that opens the web site signed in. The session stands behind "#", which browsers keep to themselves.
 */
export function buildAuthenticatedWebUrl(
  authData: AuthData,
  redirectPath?: string | null,
  domain?: string | null,
): string {
  const fragment = new URLSearchParams([
    ['auth_data', serializeAuthData(authData)],
    ['redirect', normalizeRedirectPath(redirectPath)],
  ]);
  return `${normalizeWebDomain(domain)}/login#${fragment}`;
}

/** Reads such a link's fragment; null when it carries no whole session. */
export function parseAuthenticatedWebHash(hash: string): HandOver | null {
  const values = new URLSearchParams(hash.replace(/^#/, ''));
  const authData = parseAuthData(values.get('auth_data'));
  return authData && {authData, redirectPath: normalizeRedirectPath(values.get('redirect'))};
}
