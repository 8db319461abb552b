import {once} from 'node:events';
import {connect, createServer, type AddressInfo} from 'node:net';

/** One port that leads to another backend for each walk, so that the walks can share a browser. */
export async function openRelay() {
  let targetPort = 0;
  const server = createServer({noDelay: true}, near => {
    const far = connect({port: targetPort, host: '127.0.0.1', noDelay: true});
    near.pipe(far).pipe(near);
    near.on('error', () => far.destroy()).on('close', () => far.destroy());
    far.on('error', () => near.destroy());
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return {
    port: (server.address() as AddressInfo).port,
    leadTo: (port: number) => void (targetPort = port),
    close: () => void server.close(),
  };
}
