import {readFile} from 'node:fs/promises';
import {join} from 'node:path';
import type {Services} from '../app.ts';
import {newRoutes} from '../http.ts';

const MERMAID_FILE = join(process.cwd(), 'node_modules/mermaid/dist/mermaid.min.js');

/** What else the app loads from outside: the diagram script, without a network. */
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

  return routes;
}
