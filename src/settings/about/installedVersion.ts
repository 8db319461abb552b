import {getEnvVar} from '@/core/env';
import {isDesktopShell} from '@/core/platform';

export const installedVersion = (): string =>
  getEnvVar(isDesktopShell() ? 'DESKTOP_APP_VERSION' : 'MOBILE_APP_VERSION', '');
