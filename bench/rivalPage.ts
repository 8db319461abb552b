import {join} from 'node:path';
import {build} from 'esbuild';
import {openPhoneBrowser} from '../e2e/phone.ts';
import {openWatched, type WatchedPage} from './watchedPage.ts';

const RIVALS = join(import.meta.dirname, 'rivals');
const SITE = 'http://localhost/';

/** A plain page out of `bench/rivals`, on the same phone as the app. It has no backend: its measurement feeds it. */
export async function openRivalPage(name: string): Promise<WatchedPage> {
  const {outputFiles} = await build({
    entryPoints: [join(RIVALS, `${name}.tsx`)],
    bundle: true,
    write: false,
    minify: true,
    jsx: 'automatic',
    define: {'process.env.NODE_ENV': '"production"'},
  });
  const script = outputFiles[0]!.text.replaceAll('</script', '<\\/script');
  const rival = await openWatched(await openPhoneBrowser(SITE, 0));
  await rival.page.route(SITE, route =>
    route.fulfill({
      contentType: 'text/html; charset=utf-8',
      body: `<!doctype html><meta name="viewport" content="width=device-width"><div id="root"></div><script>${script}</script>`,
    }),
  );
  await rival.page.goto(SITE);
  return rival;
}
