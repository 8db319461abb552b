import {shellScript} from '../backend/shell/script.ts';
import {test as web} from './web.ts';

export {expect} from './web.ts';

/** The web's walk inside the stand-in for the desktop shell, which `window.standShell` scripts. */
export const test = web.extend({
  page: async ({page}, use) => {
    await page.addInitScript(shellScript({isScripted: true}));
    await use(page);
  },
});
