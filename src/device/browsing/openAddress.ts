import {Linking} from 'react-native';
import {schemeOf, withScheme} from './addressSchemes';

/** Opens an address outside the app: a browser, the mail or the phone program. Tells whether one took it. */
export async function openAddress(given: string): Promise<boolean> {
  const address = withScheme(given);
  if (!schemeOf(address)) return false;
  try {
    await Linking.openURL(address);
    return true;
  } catch {
    return false;
  }
}
