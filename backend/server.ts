import type {AddressInfo} from 'node:net';
import {serve} from '@hono/node-server';
import {Answers} from './answer/answers.ts';
import {createApp} from './app.ts';
import {State} from './data/state.ts';
import {seedDemo, seedEmpty} from './demo/seed.ts';
import type {BackendControls} from './testing/controls.ts';
import {TestControls} from './testing/testControls.ts';

export type * from './testing/controls.ts';
export type * from './answer/script.ts';

interface BackendOptions {
  /** 0 = any free one. */
  port?: number;
  /** The switches for tests. */
  controls?: boolean;
  /** "demo": a seller's full account. "empty": the same user with nothing in it. */
  seed?: 'demo' | 'empty';
  /** Pace of the answers: 1 as for a person, 0 without pauses. */
  pace?: number;
}

export interface Backend {
  /** "http://localhost:5002": the storage base; the main base is this and "/web". */
  url: string;
  port: number;
  stop(): Promise<void>;
  controls: BackendControls | undefined;
}

// Share links and resumed streams carry long addresses; Node would refuse them at 16 kB.
const MAX_HEADER_BYTES = 32 * 1024;

export async function startBackend(options: BackendOptions = {}): Promise<Backend> {
  const {port = 0, seed = 'demo', pace = 1} = options;
  const state = new State();
  const answers = new Answers(state, pace);
  if (seed === 'demo') seedDemo(state, answers);
  else seedEmpty(state);

  const controls = options.controls ? new TestControls(state, answers) : undefined;
  const app = createApp(state, answers, controls?.middleware);

  return new Promise((resolve, reject) => {
    const server = serve(
      {
        fetch: app.fetch,
        port,
        hostname: '127.0.0.1',
        serverOptions: {maxHeaderSize: MAX_HEADER_BYTES},
      },
      (address: AddressInfo) => {
        resolve({
          url: `http://localhost:${address.port}`,
          port: address.port,
          controls,
          stop: () =>
            new Promise(done => {
              controls?.clearRules();
              answers.close();
              server.close(() => done());
              if ('closeAllConnections' in server) server.closeAllConnections();
            }),
        });
      },
    );
    server.on('error', reject);
  });
}
