import {getEnvVar} from '@/core/env';
import {failureText} from '@/core/request/failureText';

// Small enough to be handed over as the arguments of one call.
const CHUNK_UNITS = 8192;

const cipherKey = getEnvVar('STORAGE_CIPHER_KEY', '');

/** A light repeating-key cipher against casual reading, for texts of the Latin-1 range. No protection of secrets. */
export const SimpleCrypto = {
  encrypt(text: string): string {
    try {
      // Refuses a unit that is no byte.
      return btoa(applyKey(text));
    } catch (failure) {
      throw new Error(`Encryption failed: ${failureText(failure, 'unknown')}`, {cause: failure});
    }
  },

  decrypt(text: string): string {
    try {
      return applyKey(atob(text));
    } catch (failure) {
      throw new Error(`Decryption failed: ${failureText(failure, 'unknown')}`, {cause: failure});
    }
  },
};

function applyKey(text: string): string {
  const chunks: string[] = [];
  const units = new Uint16Array(CHUNK_UNITS);
  for (let start = 0; start < text.length; start += CHUNK_UNITS) {
    const length = Math.min(CHUNK_UNITS, text.length - start);
    for (let i = 0; i < length; i++) {
      units[i] = text.charCodeAt(start + i) ^ cipherKey.charCodeAt((start + i) % cipherKey.length);
    }
    chunks.push(String.fromCharCode(...units.subarray(0, length)));
  }
  return chunks.join('');
}

/**
 * Run-length coding: "aaab" becomes "3ab".
 * A digit of the text itself gets a backslash before it, and so does a backslash.
 */
export const SimpleCompression = {
  compress(text: string): string {
    const parts = new TextParts();
    // Where the stretch began that is copied as it stands.
    let copyFrom = 0;
    for (let start = 0; start < text.length;) {
      const unit = text.charCodeAt(start);
      let end = start + 1;
      while (end < text.length && text.charCodeAt(end) === unit) end++;

      const length = end - start;
      const needsMark = isDigit(unit) || unit === BACKSLASH;
      if (length > 1 || needsMark) {
        parts.add(text.slice(copyFrom, start));
        parts.add(`${length > 1 ? length : ''}${needsMark ? '\\' : ''}${text.charAt(start)}`);
        copyFrom = end;
      }
      start = end;
    }
    parts.add(text.slice(copyFrom));
    return parts.join();
  },

  decompress(coded: string): string {
    const parts = new TextParts();
    let copyFrom = 0;
    for (let at = 0; at < coded.length;) {
      const start = at;
      while (isDigit(coded.charCodeAt(at))) at++;
      const length = at > start ? Number(coded.slice(start, at)) : 1;
      const isMarked = coded.charCodeAt(at) === BACKSLASH;
      if (isMarked) at++;
      if (at >= coded.length) throw new Error('Decompression failed: the text ends within a run');

      if (length > 1 || isMarked) {
        parts.add(coded.slice(copyFrom, start));
        parts.add(repeat(coded.charAt(at), length));
        copyFrom = at + 1;
      }
      at++;
    }
    parts.add(coded.slice(copyFrom));
    return parts.join();
  },
};

const BACKSLASH = 0x5c;
const isDigit = (unit: number) => unit >= 0x30 && unit <= 0x39;

function repeat(unit: string, times: number): string {
  try {
    return unit.repeat(times);
  } catch (failure) {
    throw new Error(`Decompression failed: ${failureText(failure, 'unknown')}`, {cause: failure});
  }
}

/** Puts a long text together from many small pieces, joined in batches so that few of them live at a time. */
class TextParts {
  private readonly batches: string[] = [];
  private pieces: string[] = [];

  add(piece: string): void {
    this.pieces.push(piece);
    if (this.pieces.length >= CHUNK_UNITS) this.closeBatch();
  }

  join(): string {
    this.closeBatch();
    return this.batches.join('');
  }

  private closeBatch(): void {
    this.batches.push(this.pieces.join(''));
    this.pieces = [];
  }
}
