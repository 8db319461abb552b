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

const OUTSIDE_PAGES = new Map([
  ['feedback', '帮助与反馈'],
  ['pricing', '定价'],
  ['invitation-rules', '邀请规则'],
  ['questionnaire', '用户问卷'],
]);

const outsidePage = (title: string) => `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><link rel="icon" href="data:,"><title>${title}</title>
<body style="margin: 30vh 24px 0; font: 14px/1.6 sans-serif; text-align: center; color: #6b7280">
<h1 style="font-size: 18px; color: #2d3644">${title}</h1><p>这是演示页面。正式环境中，这里打开的是外部网站。</p></body></html>`;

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

  routes.get('/vendor/pages/:name', c =>
    c.html(outsidePage(OUTSIDE_PAGES.get(c.req.param('name')) ?? refuse(404, '页面不存在'))),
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
