import type {FileDownload, OutgoingFile, ShareOutcome} from './files';
import {unlessSilent} from './silence';

/** A browser has no share sheet for files that every system offers; it saves them as a download. */
export async function shareFile({name, mimeType, content}: OutgoingFile): Promise<ShareOutcome> {
  const bytes = typeof content === 'string' ? bytesOfBase64(content) : content;
  saveAs(new Blob([bytes as BlobPart], {type: mimeType}), name);
  return 'shared';
}

/** Keeps the file in memory; the address given back is good for this page only. */
export async function downloadFile({address, onProgress}: FileDownload): Promise<string> {
  return unlessSilent(async (signal, heard) => {
    const response = await fetch(address, {signal});
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    const totalBytes = Number(response.headers.get('content-length')) || -1;
    const pieces: BlobPart[] = [];
    let receivedBytes = 0;
    const reader = response.body?.getReader();
    for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
      heard();
      pieces.push(piece.value);
      receivedBytes += piece.value.length;
      onProgress?.({receivedBytes, totalBytes});
    }
    return URL.createObjectURL(new Blob(pieces, {type: response.headers.get('content-type') ?? ''}));
  });
}

export function saveAs(file: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  // The browser reads the address after the click has returned.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

const bytesOfBase64 = (base64: string) => Uint8Array.from(atob(base64), character => character.charCodeAt(0));
