import {Asset, requestPermissionsAsync} from 'expo-media-library';

/** Asks for the right to add pictures to the photo library. */
export async function requestPhotoLibraryPermission(): Promise<boolean> {
  const {status} = await requestPermissionsAsync(true);
  return status === 'granted';
}

/** Copies a local image file into the photo library. */
export async function saveToPhotoLibrary(uri: string): Promise<void> {
  await Asset.create(uri);
}
