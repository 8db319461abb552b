import {isInsideShell} from '../desktopShell';
import {schemeOf, withScheme} from './addressSchemes';

export async function openAddress(given: string): Promise<boolean> {
  const address = withScheme(given);
  const scheme = schemeOf(address);
  if (!scheme) return false;
  if (!scheme.startsWith('http')) {
    window.location.assign(address);
    return true;
  }
  // With "noopener" a browser gives no window back, and a blocked one could not be told from an opened one.
  const opened = window.open(address, '_blank');
  if (opened) opened.opener = null;
  // A shell may hand the address to the system's browser, and then opens no window of its own.
  return opened !== null || isInsideShell();
}
