import {File, Paths} from 'expo-file-system';
import * as Sharing from 'expo-sharing';
import {unlessSilent} from './silence';
import {storableName} from './storableName';

export interface OutgoingFile {
  name: string;
  mimeType?: string;
  /** The bytes, or their Base64 text. */
  content: Uint8Array | string;
  /** Heads the share sheet. */
  title?: string;
}

/** What became of a file that should go to the share sheet; anything else that goes wrong is thrown. */
export type ShareOutcome = 'shared' | 'noCacheFolder' | 'noShareSheet';

export interface FileDownload {
  address: string;
  /** Names the file in the app's cache; an older one of that name is replaced. */
  name: string;
  /** `totalBytes` is -1 when the server does not tell. */
  onProgress?: (progress: {receivedBytes: number; totalBytes: number}) => void;
}

/** Writes the file into the cache and hands it to the share sheet, where the user saves it or sends it on. */
export async function shareFile({name, mimeType, content, title}: OutgoingFile): Promise<ShareOutcome> {
  const file = cacheFile(name);
  if (!file) return 'noCacheFolder';
  await file.write(content, typeof content === 'string' ? {encoding: 'base64'} : {});
  if (!(await Sharing.isAvailableAsync())) return 'noShareSheet';
  await Sharing.shareAsync(file.uri, {mimeType, dialogTitle: title});
  return 'shared';
}

/** Downloads into the cache and gives the file's local address. */
export async function downloadFile({address, name, onProgress}: FileDownload): Promise<string> {
  const target = cacheFile(name);
  if (!target) throw new Error('No cache folder');
  return unlessSilent(async (signal, heard) => {
    const file = await File.downloadFileAsync(address, target, {
      idempotent: true,
      signal,
      onProgress: ({bytesWritten, totalBytes}) => {
        heard();
        onProgress?.({receivedBytes: bytesWritten, totalBytes});
      },
    });
    return file.uri;
  });
}

/** `File` encodes what means something in an address. */
function cacheFile(name: string): File | null {
  const folder = Paths.cache;
  return folder.uri ? new File(folder, storableName(name)) : null;
}
