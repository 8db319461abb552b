import {createReadStream, readFileSync, statSync} from 'node:fs';
import {createServer} from 'node:http';
import type {AddressInfo} from 'node:net';
import {extname, join, normalize} from 'node:path';
import {inboxFile} from '../backend/inbox/site.ts';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.css': 'text/css',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.ico': 'image/x-icon',
};

/**
 * What the web build's own server must send, too: no other site may show the app inside its pages, no file is run as
 * what it does not claim to be, and other sites learn no address of ours beyond the host. Here the phone's app stands on
 * a port of its own, and a frame takes the place of the web view in which it shows share links.
 */
const PROTECTION = {
  'Content-Security-Policy': "frame-ancestors 'self' http://localhost:*",
  'X-Content-Type-Options': 'nosniff',
  'Referrer-Policy': 'strict-origin-when-cross-origin',
};

function isFile(path: string): boolean {
  try {
    return statSync(path).isFile();
  } catch {
    // Also for a name that is too long, or that goes on behind a file.
    return false;
  }
}

/** An address that names no file by any reading gets the page, like every other unknown one. */
function pathOf(address = '/'): string {
  try {
    return decodeURIComponent(new URL(address, 'http://localhost').pathname);
  } catch {
    return '/';
  }
}

interface Site {
  url: string;
  close: () => void;
}

export interface SiteOptions {
  /** Further pages by their paths. */
  pages?: Record<string, string>;
  /** Run in the app's page before the app's own scripts. */
  script?: string;
}

/** Serves a folder on the loopback address; a path without a file gets the page at its root. Port 0 is any free one. */
export function serveFolder(
  folder: string,
  port: number,
  {pages = {}, script}: SiteOptions = {},
): Promise<Site> {
  const server = createServer((request, response) => {
    for (const [name, value] of Object.entries(PROTECTION)) response.setHeader(name, value);
    const path = pathOf(request.url);
    const sendPage = (page: string) =>
      void response.writeHead(200, {'Content-Type': TYPES['.html'], 'Cache-Control': 'no-cache'}).end(page);
    if (pages[path] !== undefined) return sendPage(pages[path]);
    const standIn = inboxFile(path);
    if (standIn) {
      response.writeHead(200, {'Content-Type': standIn.type, 'Cache-Control': 'no-cache'}).end(standIn.body);
      return;
    }
    const wanted = join(folder, normalize(path));
    // A script of an earlier build is gone, and the page must not be run in its place.
    if (path.startsWith('/_expo/') && !isFile(wanted)) {
      response.writeHead(404).end();
      return;
    }
    const index = join(folder, 'index.html');
    const file = wanted.startsWith(folder) && isFile(wanted) ? wanted : index;
    if (file === index && script) {
      return sendPage(
        readFileSync(index, 'utf8').replace('</head>', () => `<script>${script}</script></head>`),
      );
    }
    // Bundles and pictures carry a hash in their name; the page does not.
    const isHashed = /[.-][0-9a-f]{20,}\./.test(file);
    response.writeHead(200, {
      'Content-Type': TYPES[extname(file)] ?? 'application/octet-stream',
      'Cache-Control': isHashed ? 'public, max-age=31536000, immutable' : 'no-cache',
    });
    createReadStream(file).pipe(response);
  });
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', () => {
      const {port: taken} = server.address() as AddressInfo;
      resolve({url: `http://localhost:${taken}`, close: () => server.close()});
    });
  });
}
