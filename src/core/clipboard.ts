import {copyOnDevice} from '@/device/input/clipboard';

interface CopyTextOptions {
  /** Tried first in a browser; yields true when it copied the text. */
  webCopyStrategy?: (text: string) => Promise<boolean>;
  /** The same text with its looks, for the programs that take it. A phone keeps only the plain one. */
  html?: string;
}

/** Copies a text. False when there is nothing to copy or no clipboard; fails when the device's clipboard does. */
export async function copyTextCrossPlatform(
  text: string | null | undefined,
  {webCopyStrategy, html}: CopyTextOptions = {},
): Promise<boolean> {
  if (!text) return false;
  if (await webCopyStrategy?.(text)) return true;

  const browserClipboard = globalThis.navigator?.clipboard;
  if (browserClipboard?.writeText) {
    try {
      if (html && browserClipboard.write && typeof ClipboardItem !== 'undefined') {
        const blob = (type: string, content: string) => ({[type]: new Blob([content], {type})});
        await browserClipboard.write([
          new ClipboardItem({...blob('text/plain', text), ...blob('text/html', html)}),
        ]);
      } else {
        await browserClipboard.writeText(text);
      }
      return true;
    } catch {
      // Browsers refuse without focus or permission; there is another way.
    }
  }

  return copyOnDevice(text, html);
}
