import {once} from 'node:events';
import {connect, createServer, type AddressInfo, type Socket} from 'node:net';
import {setTimeout as sleep} from 'node:timers/promises';

/** One port that leads to another backend for each walk, so that the walks can share a browser. */
export async function openRelay() {
  let targetPort = 0;
  let isCut = false;
  const lines = new Set<Socket>();
  const server = createServer({noDelay: true}, near => {
    if (isCut) return void near.destroy();
    lines.add(near);
    const far = connect({port: targetPort, host: '127.0.0.1', noDelay: true});
    near.pipe(far).pipe(near);
    near
      .on('error', () => far.destroy())
      .on('close', () => {
        lines.delete(near);
        far.destroy();
      });
    far.on('error', () => near.destroy());
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return {
    port: (server.address() as AddressInfo).port,
    leadTo: (port: number) => void (targetPort = port),
    /** Nothing that is under way arrives, and for so long nobody is reached. */
    async cut(ms: number): Promise<void> {
      isCut = true;
      for (const line of lines) line.destroy();
      await sleep(ms);
      isCut = false;
    },
    close: () => void server.close(),
  };
}
