import {readFileSync} from 'node:fs';
import {join} from 'node:path';
import {readModuleText} from '../../scripts/pageModules.cjs';
import {scriptText} from '../../src/onetalk/scriptText.ts';
import {demoInbox} from '../demo/inbox.ts';
import {delaysFromEnvironment} from './delays.ts';
import {ELSEWHERE_PATH, INBOX_PATH, SIGN_IN_PATH, STATE_KEY} from './places.ts';

const PAGE_FOLDER = join(import.meta.dirname, 'page');
const PIECEMEAL_FOLDER = join(import.meta.dirname, 'piecemeal');

const LEVEL_ICON = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 14"><rect width="24" height="14" rx="3" fill="#f60"/>
<text x="12" y="11" text-anchor="middle" font-family="sans-serif" font-size="10" font-weight="700" fill="#fff">L2</text></svg>`;

const styleOf = (folder: string) => readFileSync(join(folder, 'style.css'), 'utf8');

const scriptOf = (file: string) =>
  scriptText(readModuleText(file), {...demoInbox(), options: delaysFromEnvironment()});

function page(title: string, script: string) {
  const body = `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><link rel="icon" href="data:,"><title>${title}</title>
<style>${styleOf(PAGE_FOLDER)}</style>
<body><script>${script}</script></body></html>`;
  return {type: 'text/html; charset=utf-8', body};
}

/** Each tab's own state says which page stands there, so both can be walked side by side. */
const inboxScript = () => `
if (JSON.parse(sessionStorage.getItem('${STATE_KEY}') || '{}').options?.page === 'piecemeal') {
  document.querySelector('style').textContent = ${JSON.stringify(styleOf(PIECEMEAL_FOLDER))};
  ${scriptText(readModuleText(join(PIECEMEAL_FOLDER, 'inbox.ts')))}
} else {
  ${scriptOf(join(PAGE_FOLDER, 'inbox.ts'))}
}`;

/**
 * The stand-in for the seller's inbox, its login site and a third site. They are served beside the app,
 * since a page can only reach into a frame of its own origin.
 */
export function inboxFile(path: string): {type: string; body: string} | undefined {
  if (path === INBOX_PATH) return page('卖家收件箱', inboxScript());
  if (path === SIGN_IN_PATH) return page('卖家登录', scriptOf(join(PAGE_FOLDER, 'signIn.ts')));
  if (path === ELSEWHERE_PATH) return page('其他网站', scriptOf(join(PAGE_FOLDER, 'elsewhere.ts')));
  if (path === '/img/l2.png') return {type: 'image/svg+xml', body: LEVEL_ICON};
  return undefined;
}
