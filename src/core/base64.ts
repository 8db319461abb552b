// A multiple of three, so that no padding falls between two pieces, and small enough
// to pass the bytes of a piece as arguments.
const PIECE_BYTES = 0x6000;

/** The standard base64 text of bytes of any length. */
export function arrayBufferToBase64(buffer: ArrayBuffer): string {
  const bytes = new Uint8Array(buffer);
  const pieces: string[] = [];
  for (let start = 0; start < bytes.length; start += PIECE_BYTES) {
    pieces.push(btoa(String.fromCharCode(...bytes.subarray(start, start + PIECE_BYTES))));
  }
  return pieces.join('');
}
