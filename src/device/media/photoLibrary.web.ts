import {readFileContent} from './fileContent.web';
import {saveAs} from './files.web';

export async function requestPhotoLibraryPermission(): Promise<boolean> {
  return true;
}

/** A browser has no photo library: the picture becomes a download. */
export async function saveToPhotoLibrary(uri: string): Promise<void> {
  const image = await readFileContent(uri);
  saveAs(
    image,
    `tessaly-${Date.now()}.${/^image\/([a-z]+)/.exec(image.type)?.[1]?.replace('jpeg', 'jpg') ?? 'png'}`,
  );
}
