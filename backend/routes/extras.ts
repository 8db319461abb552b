import {readFile} from 'node:fs/promises';
import {join} from 'node:path';
import {newRoutes} from '../http.ts';
import type {Services} from '../services.ts';

const FLAG_FOLDER = join(process.cwd(), 'node_modules/flag-icons/flags/4x3');
const MERMAID_FILE = join(process.cwd(), 'node_modules/mermaid/dist/mermaid.min.js');

/** What else the app loads from outside: the diagram script and country flags, without a network. */
export function extraRoutes(_services: Services) {
  const routes = newRoutes();
  let mermaid: Promise<string> | undefined;

  routes.get('/vendor/mermaid-11.12.3.min.js', async c => {
    mermaid ??= readFile(MERMAID_FILE, 'utf8');
    return c.body(await mermaid, 200, {
      'Content-Type': 'text/javascript; charset=utf-8',
      'Cache-Control': 'public, max-age=31536000, immutable',
    });
  });

  // The public service has PNG files under these names; every image view takes an SVG as well.
  routes.get('/vendor/flags/w160/:name{[a-z][a-z]\\.png}', async c => {
    const code = c.req.param('name').slice(0, 2);
    const flag = await readFile(join(FLAG_FOLDER, `${code}.svg`), 'utf8').catch(() => null);
    if (flag === null) return c.notFound();
    return c.body(flag, 200, {'Content-Type': 'image/svg+xml', 'Cache-Control': 'public, max-age=86400'});
  });

  return routes;
}
