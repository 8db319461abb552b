import {showDialog} from '@/device/dialog';
import {openAppSettings} from '@/device/permissions';
import {
  getMediaPermission,
  pickFromLibrary,
  requestMediaPermission,
  takePhoto,
  type PickedImage,
} from '@/device/pickImage';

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
  const status = await askOnce('library', 'permission status');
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

/** Lets the user take one square photo. */
export async function captureImage(): Promise<ImagePickResult> {
  const status = await askOnce('camera', 'camera permission status');
  if (status !== 'granted') return {canceled: true};
  const photos = await takePhoto({allowsEditing: true, aspect: [1, 1], quality: 0.8});
  return resultOf(photos.slice(0, 1));
}

/** The system asks a single time; a user who has refused can only change that in the settings. */
async function askOnce(source: 'library' | 'camera', logName: string) {
  let status = await getMediaPermission(source);
  console.log(`Current ${logName}:`, status);
  if (status === 'undetermined') {
    status = await requestMediaPermission(source);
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
