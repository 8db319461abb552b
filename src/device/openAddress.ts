import {Linking} from 'react-native';

const SCHEMES = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/**
 * Opens an address outside the app: a browser, the mail or the phone program. Texts from elsewhere name
 * such addresses, so other kinds, which could start any program or script, are refused.
 */
export async function openAddress(address: string): Promise<boolean> {
  try {
    if (!SCHEMES.has(new URL(address).protocol)) return false;
    await Linking.openURL(address);
    return true;
  } catch {
    return false;
  }
}
