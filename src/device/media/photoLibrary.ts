import {Asset, requestPermissionsAsync} from 'expo-media-library';

export async function requestPhotoLibraryPermission(): Promise<boolean> {
  const {status} = await requestPermissionsAsync(true);
  return status === 'granted';
}

export async function saveToPhotoLibrary(uri: string): Promise<void> {
  await Asset.create(uri);
}
