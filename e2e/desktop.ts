import {shellScript} from '../backend/shell/script.ts';
import {buildAuthenticatedWebUrl} from '../src/core/webSite.ts';
import {expect, test as web} from './web.ts';

export {expect};

/** The web's walk inside the stand-in for the desktop shell, which `window.standShell` scripts. */
export const test = web.extend({
  page: async ({page}, use) => {
    await page.addInitScript(shellScript({isScripted: true}));
    await use(page);
  },
  // The shell's store is enciphered, so the app has to store the session itself.
  openSignedIn: async ({page, backend, site}, use) => {
    await use(async (path = '/chat', userId) => {
      const {access_token, refresh_token, user_id, expires_at} = backend.signIn(userId);
      const session = {
        accessToken: access_token,
        refreshToken: refresh_token,
        userId: user_id,
        expiresAt: new Date(expires_at * 1000),
      };
      await page.goto(buildAuthenticatedWebUrl(session, path, site));
      await expect(page).not.toHaveURL(/\/login/);
      return page;
    });
  },
});
