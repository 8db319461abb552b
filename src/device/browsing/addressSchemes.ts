const SCHEMES = new Set(['http:', 'https:', 'mailto:', 'tel:']);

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
