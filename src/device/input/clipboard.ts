/** Copies a text. False where there is no clipboard; fails when it does. */
export async function copyOnDevice(text: string, _html?: string): Promise<boolean> {
  return (await loadClipboard()?.setStringAsync(text)) ?? false;
}

// Loading the module fails on a platform without a clipboard.
function loadClipboard(): typeof import('expo-clipboard') | undefined {
  try {
    return require('expo-clipboard');
  } catch {
    return undefined;
  }
}

/** Shows a text for the user to copy by hand. False where there is no box for that. */
export const offerToCopy = (_reason: string, _text: string): boolean => false;
