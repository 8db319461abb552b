export interface CopyTextOptions {
  /** Tried first in a browser; yields true when it copied the text. */
  webCopyStrategy?: (text: string) => Promise<boolean>;
}

/** Copies a text. False when there is nothing to copy or no clipboard; fails when the device's clipboard does. */
export async function copyTextCrossPlatform(
  text: string | null | undefined,
  {webCopyStrategy}: CopyTextOptions = {},
): Promise<boolean> {
  if (!text) return false;
  if (await webCopyStrategy?.(text)) return true;

  const browserClipboard = globalThis.navigator?.clipboard;
  if (browserClipboard?.writeText) {
    try {
      await browserClipboard.writeText(text);
      return true;
    } catch {
      // Browsers refuse without focus or permission; the device clipboard has another way.
    }
  }

  const deviceClipboard = loadDeviceClipboard();
  return deviceClipboard ? deviceClipboard.setStringAsync(text) : false;
}

// Loading the module fails on a platform without a clipboard.
function loadDeviceClipboard(): typeof import('expo-clipboard') | undefined {
  try {
    return require('expo-clipboard');
  } catch {
    return undefined;
  }
}
