import {showToast} from '@/core/toast';
import {openAddress} from '@/device/browsing/openAddress';

export async function openAndTell(address: string): Promise<void> {
  if (!(await openAddress(address))) showToast('无法打开此链接', 'error');
}
