import {setTimeout as sleep} from 'node:timers/promises';
import {renderSVG} from 'uqr';
import {newRoutes} from '../web/http.ts';
import type {Services} from '../web/services.ts';

const PIECES = 48;
const PIECE = Buffer.alloc(64 * 1024, 'This stands in for an installer.\n');
const PAUSE_MS = 125;

/** The download server. Its installers install nothing, and come slowly enough to watch. */
export function downloadRoutes({answers}: Services) {
  const routes = newRoutes();

  routes.get('/:file{(android/latest\\.apk|desktop/(setup\\.exe|arm64\\.dmg|x64\\.dmg))}', c => {
    let sent = 0;
    const pieces = new ReadableStream({
      async pull(stream) {
        await sleep(PAUSE_MS * answers.pace);
        stream.enqueue(PIECE);
        if (++sent === PIECES) stream.close();
      },
    });
    return c.body(pieces, 200, {
      'Content-Type': 'application/octet-stream',
      'Content-Length': String(PIECES * PIECE.length),
    });
  });

  routes.get('/android/qr-code.svg', c =>
    c.body(renderSVG(new URL('latest.apk', c.req.url).href), 200, {'Content-Type': 'image/svg+xml'}),
  );

  return routes;
}
