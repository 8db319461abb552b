import {readFile} from 'node:fs/promises';
import {join} from 'node:path';
import {renderSVG} from 'uqr';
import {DATA_SHEET, valvePicture} from '../demo/goods.ts';
import {LEAKING_VALVE} from '../demo/pictures.ts';
import {markdownToPdf} from '../documents/pdf.ts';
import {newRoutes, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';

const PACKAGES = join(process.cwd(), 'node_modules');
const TEST_BENCH_FILM = join(process.cwd(), 'backend/demo/testBench.webm');

/** What the app loads from elsewhere on the internet, here without a network. */
export function extraRoutes() {
  const routes = newRoutes();

  async function sendFile(c: Call, path: string, type: string) {
    const content = await readFile(join(PACKAGES, path), 'utf8').catch(() => refuse(404, '文件不存在'));
    return c.body(content, 200, {'Content-Type': type, 'Cache-Control': 'public, max-age=31536000'});
  }

  routes.get('/vendor/mermaid-11.12.3.min.js', c =>
    sendFile(c, 'mermaid/dist/mermaid.min.js', 'text/javascript; charset=utf-8'),
  );

  routes.get('/vendor/community-qrcode.svg', c =>
    c.body(renderSVG('https://www.quenmark.example/community'), 200, {'Content-Type': 'image/svg+xml'}),
  );

  // The app asks for bitmaps of a width; a vector picture serves every one.
  routes.get('/vendor/flags/:width/:file{[a-z-]+\\.png}', c =>
    sendFile(c, `flag-icons/flags/4x3/${c.req.param('file').replace('.png', '.svg')}`, 'image/svg+xml'),
  );

  // What buyers and the seller have sent each other in the inbox.
  routes.get('/inbox-files/:name', async c => {
    const [name = '', ending] = c.req.param('name').split('.');
    const send = (content: string | Uint8Array, type: string) =>
      new Response(content as BodyInit, {headers: {'Content-Type': type}});
    if (ending === 'pdf') return send(markdownToPdf(DATA_SHEET), 'application/pdf');
    if (ending === 'webm') return send(await readFile(TEST_BENCH_FILM), 'video/webm');
    return send(valvePicture(name) ?? LEAKING_VALVE, 'image/svg+xml');
  });

  return routes;
}
