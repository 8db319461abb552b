import {getEnvVar} from '@/core/env';

type DesktopPlatform = 'windows' | 'mac-apple' | 'mac-intel';

const INSTALLERS: Record<DesktopPlatform, string> = {
  windows: getEnvVar('EXPO_PUBLIC_DESKTOP_WINDOWS_DOWNLOAD_URL', ''),
  'mac-apple': getEnvVar('EXPO_PUBLIC_DESKTOP_MAC_APPLE_DOWNLOAD_URL', ''),
  'mac-intel': getEnvVar('EXPO_PUBLIC_DESKTOP_MAC_INTEL_DOWNLOAD_URL', ''),
};

interface Browser {
  userAgent?: string;
  userAgentData?: {getHighEntropyValues(hints: string[]): Promise<{architecture?: string}>};
}

export async function getDesktopPlatform(
  browser: Browser | undefined = globalThis.navigator,
): Promise<DesktopPlatform> {
  const agent = browser?.userAgent ?? '';
  if (!/Macintosh|Mac OS X/i.test(agent)) return 'windows';
  // Every browser of a Mac calls itself "AppleWebKit", whatever the chip.
  const told = await browser?.userAgentData?.getHighEntropyValues(['architecture']).catch(() => undefined);
  if (told?.architecture === 'x86') return 'mac-intel';
  return told?.architecture === 'arm' || /arm64|Apple/i.test(agent) ? 'mac-apple' : 'mac-intel';
}

/** Opens the download of the installer that suits this machine. */
export async function openInstallerAddress(): Promise<void> {
  const address = INSTALLERS[await getDesktopPlatform()];
  if (address) globalThis.open?.(address, '_blank', 'noopener');
}
