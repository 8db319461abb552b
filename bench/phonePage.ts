import {startBackend, type BackendControls} from '../backend/server.ts';
import {openBrowser} from '../e2e/fixtures.ts';
import {openPhoneBrowser, signIn} from '../e2e/phone.ts';
import {plantSession, WIDE} from '../e2e/web.ts';
import {buildApp} from '../scripts/buildApp.ts';
import {serveFolder} from '../scripts/staticSite.ts';
import {openWatched, type WatchedPage} from './watchedPage.ts';

export interface PhonePage extends WatchedPage {
  backend: BackendControls;
}

interface PhonePageOptions {
  /** Puts records into the account before the user signs in. */
  fill?: (backend: BackendControls) => void;
  /** Runs in the page before the app's own scripts. */
  script?: () => void;
  /** The web build in a wide window takes the phone's place. */
  isWide?: boolean;
}

/** The app as a phone shows it, signed in, with a backend of its own that answers at once. */
export async function openPhonePage({
  fill,
  script,
  isWide = false,
}: PhonePageOptions = {}): Promise<PhonePage> {
  const site = await serveFolder(await buildApp(isWide ? 'web' : 'phone', {quiet: true}), 0);
  const server = await startBackend({controls: true, seed: 'empty', pace: 0});
  const backend = server.controls!;
  fill?.(backend);

  const context = await (isWide
    ? openBrowser(server.port, {viewport: WIDE, baseURL: site.url})
    : openPhoneBrowser(site.url, server.port));
  if (script) await context.addInitScript(script);
  const watched = await openWatched(context);
  const {page} = watched;

  if (isWide) await plantSession(page, backend.signIn()).then(() => page.goto('/chat'));
  else await signIn(page);
  // The app opens on a new chat.
  await page.getByText('新对话').first().waitFor();
  return {
    ...watched,
    backend,
    async close() {
      await watched.close();
      await server.stop();
      site.close();
    },
  };
}
