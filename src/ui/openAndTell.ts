import {openAddress} from '@/device/browsing/openAddress';
import {showDialog} from '@/device/dialog';
import {copyAndTell} from './copyAndTell';

/** Opens an address outside the app. What nothing here can open is shown, to be used elsewhere. */
export async function openAndTell(address: string): Promise<void> {
  if (await openAddress(address)) return;
  showDialog('无法打开此链接', address, [
    {text: '关闭', style: 'cancel'},
    {text: '复制', onPress: () => void copyAndTell(address, 'Copy of an address failed:')},
  ]);
}
