const SCHEMES = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/** Names of sites have a dot before the first slash. */
const SITE = /^(?:[a-z\d-]+\.)+[a-z]{2,}(?::\d+)?(?:[/?#]|$)/i;

/** The address of a site as people write it, with the scheme that it then lacks. Any other text stays as it is. */
export const withScheme = (address: string): string => (SITE.test(address) ? `https://${address}` : address);

/**
 * The scheme of an address that may be opened outside the app. Texts from elsewhere name such addresses,
 * so other kinds, which could start any program or script, give nothing.
 */
export function schemeOf(address: string): string | undefined {
  try {
    const {protocol} = new URL(address);
    return SCHEMES.has(protocol) ? protocol : undefined;
  } catch {
    return undefined;
  }
}
