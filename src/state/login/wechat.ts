import {getEnvVar} from '@/core/env';
import {isWebAndDesktop} from '@/core/platform';

export interface OAuthWindowAnswer {
  success: boolean;
  /** `expiresAt` in seconds since the epoch. */
  data?: {accessToken?: string; refreshToken?: string; expiresAt?: string | number};
  /** "user_cancelled" when the user gave up. */
  error?: string;
}

type OpenOAuthWindow = (authorisationAddress: string, returnAddress: string) => Promise<OAuthWindowAnswer>;

interface ShellWindow {
  desktopShellAPI?: {invoke?: (call: string, ...values: string[]) => Promise<OAuthWindowAnswer>};
}

export const isWechatOffered = (): boolean =>
  isWebAndDesktop() && getEnvVar('ENABLE_WECHAT_LOGIN', 'false') === 'true';

/** The desktop shell's way to have a provider ask the user in a window of its own, where it offers one. */
export function findOAuthWindow(): OpenOAuthWindow | undefined {
  const shell = (globalThis as ShellWindow).desktopShellAPI;
  return shell?.invoke?.bind(shell, 'create-oauth-window');
}
