import NodeEnvironment from 'jest-environment-node';

const NODE_GLOBALS = {
  fetch,
  Headers,
  Request,
  Response,
  ReadableStream,
  TextDecoder,
  TextEncoder,
  URL,
  URLSearchParams,
};

/**
 * The unit tests' set-up puts the phone's `fetch` and streams in place of Node's. The backend is a Node
 * program: before its tests are read, it gets back what it runs on.
 */
export default class BackendEnvironment extends NodeEnvironment {
  handleTestEvent(event: {name: string}): void {
    if (event.name !== 'setup') return;
    for (const [name, value] of Object.entries(NODE_GLOBALS)) {
      Object.defineProperty(this.global, name, {value, configurable: true, writable: true});
    }
  }
}
