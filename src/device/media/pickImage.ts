import {File, FileMode} from 'expo-file-system';
import type {ImagePickerOptions, ImagePickerResult} from 'expo-image-picker';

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

const imagesOf = ({assets}: ImagePickerResult): PickedImage[] =>
  (assets ?? []).map(({uri, fileName, mimeType, type, fileSize, file}) => {
    const copy = readCopy(uri);
    return {
      uri,
      fileName: fileName ?? null,
      type: copy?.isJpeg ? 'image/jpeg' : (mimeType ?? type ?? null),
      fileSize: copy?.size ?? fileSize ?? null,
      ...(file && {file}),
    };
  });

/**
 * Android's picker gives a compressed copy, but the size and type of the original. Nearly every copy is a JPEG, also
 * where its name ends otherwise. Its first bytes tell, so no more of a large photo is read here.
 */
function readCopy(uri: string): {size: number | null; isJpeg: boolean} | undefined {
  try {
    const copy = new File(uri).open(FileMode.ReadOnly);
    try {
      const [first, second] = copy.readBytesSync(2);
      return {size: copy.size, isJpeg: first === 0xff && second === 0xd8};
    } finally {
      copy.close();
    }
  } catch {
    return undefined;
  }
}
