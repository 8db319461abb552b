import {NEWCOMER_PHONE} from '../backend/demo/newcomer.ts';
import {REVIEW_EMAIL} from '../backend/demo/staff.ts';
import {startBackend} from '../backend/server.ts';
import {shellScript} from '../backend/shell/script.ts';
import {buildApp} from './buildApp.ts';
import {EVERYTHING_ON, settingsScript} from './localSettings.ts';
import {serveFolder, type SiteOptions} from './staticSite.ts';

const BACKEND_PORT = 5002;
const PHONE_PORT = Number(process.env.PORT ?? 8100);
const WEB_PORT = PHONE_PORT + 1;
const DESKTOP_PORT = PHONE_PORT + 2;

/** In a wide window the app stands in a frame of a phone's size, so that a desk shows what a hand would. */
const PHONE_FRAME = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><title>Tessaly</title>
<style>
  body {margin: 0; min-height: 100vh; display: grid; place-items: center; background: #e8eef1}
  iframe {width: 390px; height: min(844px, calc(100vh - 48px)); border: 0; border-radius: 36px; background: #fff;
    box-shadow: 0 0 0 10px #1b2530, 0 24px 60px rgb(27 37 48 / 35%)}
</style>
<iframe src="/" title="Tessaly" allow="clipboard-read; clipboard-write"></iframe></html>`;
const TO_FRAME = `if (innerWidth > 600 && self === top) location.replace('/phone-frame');`;

async function listenOn(
  port: number,
  start: (port: number) => Promise<unknown>,
  whenTaken: string,
): Promise<void> {
  try {
    await start(port);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is taken: ${whenTaken}`);
    process.exit(1);
  }
}

const serve = (folder: string, port: number, options?: SiteOptions) =>
  listenOn(port, () => serveFolder(folder, port, options), 'set PORT to the first of three free ones.');

const addressOf = (port: number) => `http://localhost:${port}`;

const standInFor = (page: string) => `${addressOf(BACKEND_PORT)}/vendor/pages/${page}`;

/** The settings' own addresses of these outside pages are placeholders, which lead nowhere. */
const OUTSIDE_PAGES = {
  EXPO_PUBLIC_FEEDBACK_FORM_URL: standInFor('feedback'),
  EXPO_PUBLIC_PRICING_URL: standInFor('pricing'),
  EXPO_PUBLIC_INVITATION_WIKI_URL: standInFor('invitation-rules'),
  EXPO_PUBLIC_OLD_USER_QUESTIONNAIRE_URL: standInFor('questionnaire'),
  EXPO_PUBLIC_NEW_USER_QUESTIONNAIRE_URL: standInFor('questionnaire'),
};

async function serveGallery() {
  const folder = await buildApp('gallery', {quiet: true});
  await serve(folder, PHONE_PORT);
  console.log(`\nThe gallery is ready: ${addressOf(PHONE_PORT)}`);
}

async function serveApp() {
  const [phone, web] = await Promise.all([buildApp('phone', {quiet: true}), buildApp('web', {quiet: true})]);
  // Share links and the membership centre lead to the web build.
  const settings = settingsScript({
    ...EVERYTHING_ON,
    ...OUTSIDE_PAGES,
    EXPO_PUBLIC_DOMAIN: addressOf(WEB_PORT),
  });
  await serve(phone, PHONE_PORT, {script: settings + TO_FRAME, pages: {'/phone-frame': PHONE_FRAME}});
  await serve(web, WEB_PORT, {script: settings});
  await serve(web, DESKTOP_PORT, {script: settings + shellScript()});

  console.log(`
Tessaly is ready.

  phone app   ${addressOf(PHONE_PORT)}
  web         ${addressOf(WEB_PORT)}
  desktop     ${addressOf(DESKTOP_PORT)}   (the web build in a stand-in for its shell)

Sign in with any six digits but 000000, e.g. 123456:

  13800138000   a seller with chats, files, customers and mail, who leads a team
  ${NEWCOMER_PHONE}   a newcomer on trial, with an offer and rewards waiting
  13900139000   the platform's staff: /ops and /approval on the web
  any other     an empty account

An app shop's reviewer signs in by e-mail, with the digits as password: ${REVIEW_EMAIL}

Ctrl+C ends it. The next start has the demonstration data anew.`);
}

// Before the builds: whoever has it running in another window learns that at once.
await listenOn(BACKEND_PORT, port => startBackend({port}), 'is the app running in another window?');
console.log('Building the app (a minute or two, but only when something has changed) …');
await (process.argv.includes('--gallery') ? serveGallery() : serveApp());
