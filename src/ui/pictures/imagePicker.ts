import {showDialog} from '@/device/dialog';
import {openAppSettings} from '@/device/media/permissions';
import {
  getMediaPermission,
  pickFromLibrary,
  requestMediaPermission,
  takePhoto,
  type PickedImage,
} from '@/device/media/pickImage';

export type {PickedImage};

export interface ImagePickOptions {
  multiple?: boolean;
  /** The most images with `multiple`; 3 when absent or 0. */
  maxImages?: number;
}

export type ImagePickResult = {canceled: true} | {canceled: false; assets: PickedImage[]};

const REFUSED = {
  library: {title: '需要相册权限', message: '请在设置中允许访问相册，以便选择图片'},
  camera: {title: '需要相机权限', message: '请在设置中允许访问相机，以便拍摄照片'},
};

/** Lets the user choose from the photo library. Nothing chosen and a refused permission both count as cancelled. */
export async function pickImage({
  multiple = false,
  maxImages,
}: ImagePickOptions = {}): Promise<ImagePickResult> {
  const status = await askFor('library', 'permission status');
  if (status !== 'granted') return {canceled: true};
  return resultOf(
    await pickFromLibrary({
      allowsEditing: !multiple,
      allowsMultipleSelection: multiple,
      selectionLimit: multiple ? maxImages || 3 : 1,
      quality: 0.8,
    }),
  );
}

/** Lets the user take one photo, whole: it may be of a document. */
export async function captureImage(): Promise<ImagePickResult> {
  const status = await askFor('camera', 'camera permission status');
  if (status !== 'granted') return {canceled: true};
  const photos = await takePhoto({quality: 0.8});
  return resultOf(photos.slice(0, 1));
}

/** Asks for as long as the system lets it; after that a refusal can only be taken back in the settings. */
async function askFor(source: 'library' | 'camera', logName: string) {
  const held = await getMediaPermission(source);
  let {status} = held;
  console.log(`Current ${logName}:`, status);
  if (status !== 'granted' && held.canAskAgain) {
    ({status} = await requestMediaPermission(source));
    console.log(`Requested ${logName}:`, status);
  }
  if (status === 'denied') {
    const {title, message} = REFUSED[source];
    showDialog(title, message, [
      {text: '取消', style: 'cancel'},
      {text: '去设置', onPress: () => void openAppSettings()},
    ]);
  }
  return status;
}

const resultOf = (assets: PickedImage[]): ImagePickResult =>
  assets.length ? {canceled: false, assets} : {canceled: true};
