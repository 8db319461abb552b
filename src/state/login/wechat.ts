import {getEnvVar} from '@/core/env';
import {isWebAndDesktop} from '@/core/platform';
import {askShell, hasShellCalls, type OAuthWindowAnswer} from '@/device/desktopShell';

type OpenOAuthWindow = (authorisationAddress: string, returnAddress: string) => Promise<OAuthWindowAnswer>;

export const isWechatOffered = (): boolean =>
  isWebAndDesktop() && getEnvVar('ENABLE_WECHAT_LOGIN', 'false') === 'true';

/** The desktop shell's way to have a provider ask the user in a window of its own, where it offers one. */
export function findOAuthWindow(): OpenOAuthWindow | undefined {
  return hasShellCalls() ? (...addresses) => askShell('create-oauth-window', ...addresses) : undefined;
}
