import {arrayBufferToBase64} from './base64';

it('gives what the platform gives, whatever the length', () => {
  for (const length of [0, 1, 2, 3, 0x6000 - 1, 0x6000, 0x6000 + 1, 200_000]) {
    const bytes = Uint8Array.from({length}, (_, index) => (index * 7) % 256);
    expect(arrayBufferToBase64(bytes.buffer)).toBe(Buffer.from(bytes).toString('base64'));
  }
});
