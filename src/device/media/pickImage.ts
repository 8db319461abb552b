import {File} from 'expo-file-system';
import type {ImagePickerAsset, ImagePickerOptions, ImagePickerResult} from 'expo-image-picker';

export interface PickedImage {
  /** Local address of the image; a blob address in a browser. */
  uri: string;
  fileName: string | null;
  /** The MIME type where the picker tells it, else the bare kind "image". */
  type: string | null;
  fileSize: number | null;
  /** The bytes themselves, in a browser only. */
  file?: Blob;
}

export interface MediaPermission {
  status: 'granted' | 'denied' | 'undetermined';
  /** Android also calls a permission denied that was given "only this time", and asks for it again. */
  canAskAgain: boolean;
}

// Loaded with the first pick, not with the app.
const loadPicker = () => require('expo-image-picker') as typeof import('expo-image-picker');

export async function getMediaPermission(source: 'library' | 'camera'): Promise<MediaPermission> {
  const picker = loadPicker();
  return source === 'library' ? picker.getMediaLibraryPermissionsAsync() : picker.getCameraPermissionsAsync();
}

export async function requestMediaPermission(source: 'library' | 'camera'): Promise<MediaPermission> {
  const picker = loadPicker();
  return source === 'library'
    ? picker.requestMediaLibraryPermissionsAsync()
    : picker.requestCameraPermissionsAsync();
}

/** Lets the user choose from the photo library. Empty when nothing was chosen. */
export async function pickFromLibrary(options: ImagePickerOptions): Promise<PickedImage[]> {
  return imagesOf(await loadPicker().launchImageLibraryAsync({mediaTypes: 'images', ...options}));
}

/** Lets the user take a photo. Empty when none was taken. */
export async function takePhoto(options: ImagePickerOptions): Promise<PickedImage[]> {
  return imagesOf(await loadPicker().launchCameraAsync({mediaTypes: 'images', ...options}));
}

/** What was chosen or taken before Android ended the app behind the picker. */
export async function takePendingImages(): Promise<PickedImage[]> {
  const result = await loadPicker().getPendingResultAsync();
  return result && 'assets' in result ? imagesOf(result) : [];
}

const imagesOf = ({assets}: ImagePickerResult) => Promise.all((assets ?? []).map(imageOf));

/**
 * Android's picker gives a compressed copy, but the size and type of the original. Nearly every copy is a JPEG, also
 * where its name ends otherwise.
 */
async function imageOf({
  uri,
  fileName,
  mimeType,
  type,
  fileSize,
  file,
}: ImagePickerAsset): Promise<PickedImage> {
  const copy = await readCopy(uri).catch(() => undefined);
  const isJpeg = copy?.[0] === 0xff && copy[1] === 0xd8;
  return {
    uri,
    fileName: fileName ?? null,
    type: isJpeg ? 'image/jpeg' : (mimeType ?? type ?? null),
    fileSize: copy?.length ?? fileSize ?? null,
    ...(file && {file}),
  };
}

const readCopy = async (uri: string) => new File(uri).bytes();
