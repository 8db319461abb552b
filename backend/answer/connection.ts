import type {Call} from '../web/http.ts';
import type {Connection} from './eventLog.ts';

/** An event stream as a reply. `onLeave` is called when the client hangs up. */
export function openEventStream(c: Call, onLeave: (connection: Connection) => void) {
  const encoder = new TextEncoder();
  const socket = c.env.incoming.socket;
  let isOpen = true;
  let controller: ReadableStreamDefaultController<Uint8Array>;

  const connection: Connection = {
    write(text) {
      if (isOpen) controller.enqueue(encoder.encode(text));
    },
    end() {
      if (isOpen) controller.close();
      isOpen = false;
    },
    cut() {
      isOpen = false;
      // What has been written goes out before the line is cut.
      setTimeout(() => socket.destroy(), 20);
    },
  };

  const body = new ReadableStream<Uint8Array>({
    start(given) {
      controller = given;
    },
    cancel() {
      isOpen = false;
      onLeave(connection);
    },
  });

  const reply = () =>
    new Response(body, {
      headers: {
        'Content-Type': 'text/event-stream; charset=utf-8',
        'Cache-Control': 'no-cache, no-transform',
        'X-Accel-Buffering': 'no',
      },
    });
  return {connection, reply};
}
