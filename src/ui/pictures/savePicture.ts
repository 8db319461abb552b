import {pictureFolder} from '@/core/platform';
import {showToast} from '@/core/toast';
import {downloadFile} from '@/device/media/files';
import {requestPhotoLibraryPermission, saveToPhotoLibrary} from '@/device/media/photoLibrary';

/** The photo library goes by the ending, and many an address has none. */
const nameOf = (address: string) =>
  `tessaly-${Date.now()}.${/\.(png|gif|webp)(?=$|[?#])/i.exec(address)?.[1]?.toLowerCase() ?? 'jpg'}`;

/** Puts a picture where the user has his others, and tells him what became of it. */
export async function savePicture(address: string): Promise<boolean> {
  try {
    if (!(await requestPhotoLibraryPermission())) {
      showToast('需要相册权限才能保存图片', 'error');
      return false;
    }
    const isFar = /^https?:/.test(address);
    await saveToPhotoLibrary(isFar ? await downloadFile({address, name: nameOf(address)}) : address);
    showToast(`图片已保存到${pictureFolder()}`, 'success');
    return true;
  } catch (failure) {
    console.error('[savePicture]', failure);
    showToast('保存失败', 'error');
    return false;
  }
}
