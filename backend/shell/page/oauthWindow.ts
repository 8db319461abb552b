import type {OAuthWindowAnswer} from '../../../src/device/desktopShell.ts';

const LOOK_EVERY_MS = 50;
const CANCELLED = {success: false, error: 'user_cancelled'};

/** The browser tells it only once the window is back on the app's origin. */
function addressOf(popup: Window): string {
  try {
    return popup.location.href;
  } catch {
    return '';
  }
}

export async function openOAuthWindow(
  authorisationAddress: string,
  returnAddress: string,
): Promise<OAuthWindowAnswer> {
  const popup = open(authorisationAddress, '_blank', 'width=480,height=640');
  if (!popup) return {success: false, error: 'The browser opens no window'};

  while (!addressOf(popup).startsWith(returnAddress)) {
    if (popup.closed) return CANCELLED;
    await new Promise(resolve => setTimeout(resolve, LOOK_EVERY_MS));
  }
  const told = Object.fromEntries(new URLSearchParams(popup.location.hash.slice(1)));
  popup.close();
  if (!told.access_token)
    return told.error === 'access_denied' ? CANCELLED : {success: false, error: told.error};
  return {
    success: true,
    data: {accessToken: told.access_token, refreshToken: told.refresh_token, expiresAt: told.expires_at},
  };
}
