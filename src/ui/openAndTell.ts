import {openAddress} from '@/device/browsing/openAddress';
import {showDialog} from '@/device/dialog';
import {copyAndTell} from './copyAndTell';

/** Shows an address that nothing here can open, to be used elsewhere. */
export function showUnopened(address: string): void {
  const text = address.replace(/^(?:mailto|tel):/i, '');
  showDialog('无法打开此链接', text, [
    {text: '关闭', style: 'cancel'},
    {text: '复制', onPress: () => void copyAndTell(text, 'Copy of an address failed:')},
  ]);
}

/** Opens an address outside the app. */
export async function openAndTell(address: string): Promise<void> {
  if (!(await openAddress(address))) showUnopened(address);
}
