import {generateKeyPairSync, sign} from 'node:crypto';

const DAY_MS = 86_400_000;

/** A value with its type and length in front, as certificates are written. */
function der(type: number, ...parts: Uint8Array[]): Buffer {
  const body = Buffer.concat(parts);
  const {length} = body;
  const size = length < 128 ? [length] : length < 256 ? [0x81, length] : [0x82, length >> 8, length & 255];
  return Buffer.concat([Buffer.from([type, ...size]), body]);
}
const list = (...parts: Uint8Array[]) => der(0x30, ...parts);
const bytes = (hex: string) => Buffer.from(hex, 'hex');
const time = (ms: number) => der(0x18, Buffer.from(new Date(ms).toISOString().replace(/[-:T]|\.\d+/g, '')));

const ECDSA_WITH_SHA256 = list(der(0x06, bytes('2a8648ce3d040302')));
const COMMON_NAME = der(0x06, bytes('550403'));

/** A key with a certificate for "localhost", signed by itself: browsers speak HTTP/2 only over TLS. */
export function createCertificate(): {key: string; cert: string} {
  const {privateKey, publicKey} = generateKeyPairSync('ec', {namedCurve: 'P-256'});
  const name = list(der(0x31, list(COMMON_NAME, der(0x0c, Buffer.from('localhost')))));
  const content = list(
    der(0x02, Buffer.from([1])),
    ECDSA_WITH_SHA256,
    name,
    list(time(Date.now() - DAY_MS), time(Date.now() + DAY_MS)),
    name,
    publicKey.export({type: 'spki', format: 'der'}),
  );
  const signature = der(0x03, Buffer.from([0]), sign('sha256', content, privateKey));
  const text = list(content, ECDSA_WITH_SHA256, signature).toString('base64');
  return {
    key: String(privateKey.export({type: 'pkcs8', format: 'pem'})),
    cert: `-----BEGIN CERTIFICATE-----\n${text}\n-----END CERTIFICATE-----`,
  };
}
