import {readFileSync} from 'node:fs';
import {join} from 'node:path';
import {readModuleText} from '../../scripts/pageModules.cjs';
import {scriptText} from '../../src/onetalk/scriptText.ts';
import {demoInbox} from '../demo/inbox.ts';
import {delaysFromEnvironment} from './delays.ts';
import {ELSEWHERE_PATH, INBOX_PATH, SIGN_IN_PATH} from './places.ts';

const PAGE_FOLDER = join(import.meta.dirname, 'page');

const LEVEL_ICON = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 14"><rect width="24" height="14" rx="3" fill="#f60"/>
<text x="12" y="11" text-anchor="middle" font-family="sans-serif" font-size="10" font-weight="700" fill="#fff">L2</text></svg>`;

function page(title: string, entry: string) {
  const script = scriptText(readModuleText(join(PAGE_FOLDER, entry)), {
    ...demoInbox(),
    options: delaysFromEnvironment(),
  });
  const body = `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><link rel="icon" href="data:,"><title>${title}</title>
<style>${readFileSync(join(PAGE_FOLDER, 'style.css'), 'utf8')}</style>
<body><script>${script}</script></body></html>`;
  return {type: 'text/html; charset=utf-8', body};
}

/**
 * The stand-in for the seller's inbox, its login site and a third site. They are served beside the app,
 * since a page can only reach into a frame of its own origin.
 */
export function inboxFile(path: string): {type: string; body: string} | undefined {
  if (path === INBOX_PATH) return page('卖家收件箱', 'inbox.ts');
  if (path === SIGN_IN_PATH) return page('卖家登录', 'signIn.ts');
  if (path === ELSEWHERE_PATH) return page('其他网站', 'elsewhere.ts');
  if (path === '/img/l2.png') return {type: 'image/svg+xml', body: LEVEL_ICON};
  return undefined;
}
