import {readFileSync} from 'node:fs';
import {join} from 'node:path';
import {startBackend} from '../backend/server.ts';
import {buildApp, type BuildName} from './buildApp.ts';
import {serveFolder} from './staticSite.ts';

const BACKEND_PORT = 5002;
const PAGE_PORT = Number(process.env.PORT ?? 8100);

/** In a wide window the app stands in a frame of a phone's size, so that a desk shows what a hand would. */
const PHONE_FRAME = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><title>Tessaly</title>
<style>
  body {margin: 0; min-height: 100vh; display: grid; place-items: center; background: #e8eef1}
  iframe {width: 390px; height: min(844px, calc(100vh - 48px)); border: 0; border-radius: 36px; background: #fff;
    box-shadow: 0 0 0 10px #1b2530, 0 24px 60px rgb(27 37 48 / 35%)}
</style>
<iframe src="/" title="Tessaly" allow="clipboard-read; clipboard-write"></iframe></html>`;
const TO_FRAME = `<script>if (innerWidth > 600 && self === top) location.replace('/phone-frame')</script>`;

const form: BuildName = process.argv.includes('--gallery') ? 'gallery' : 'phone';

async function listenOn(port: number, start: (port: number) => Promise<unknown>): Promise<void> {
  try {
    await start(port);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is taken: is the app running in another window?`);
    process.exit(1);
  }
}

console.log('Building the app (quick when nothing has changed) …');
const folder = await buildApp(form, {quiet: true});
await listenOn(BACKEND_PORT, port => startBackend({port}));

const page = readFileSync(join(folder, 'index.html'), 'utf8');
const pages: Record<string, string> =
  form === 'phone' ? {'/': page.replace('<head>', `<head>${TO_FRAME}`), '/phone-frame': PHONE_FRAME} : {};
await listenOn(PAGE_PORT, port => serveFolder(folder, port, pages));

console.log(`\nTessaly is ready: http://localhost:${PAGE_PORT}`);
if (form === 'phone')
  console.log('Sign in with any phone number, e.g. 13800138000, and any six digits, e.g. 123456.');
