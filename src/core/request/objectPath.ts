import {storageBaseAddress} from './addresses';

const PUBLIC_ADDRESS_PART = '/storage/v1/object/public/';

// A browser takes an encoded point for a point.
const PARENT_SEGMENT = /^(\.|%2e){2}$/i;

/**
 * A stored object's key as it goes into an address, or null when it would lead out of its folder.
 * Keys may be encoded already, so "%xx" stays as it is.
 */
export function encodeObjectPath(path: string): string | null {
  // A browser reads "\" as "/" and drops line breaks and tabs, so both are encoded before the segments count.
  const encoded = path.replace(/[\s#?\\]/g, encodeURIComponent);
  return encoded.split('/').some(segment => PARENT_SEGMENT.test(segment)) ? null : encoded;
}

type ObjectAccess = 'public' | 'authenticated';

/** The full address by which an object is read; `key` is the bucket, "/" and the path inside it. */
export function objectAddress(access: ObjectAccess, key: string): string | null {
  const path = encodeObjectPath(key);
  return path && `${storageBaseAddress}/storage/v1/object/${access}/${path}`;
}

/** The key in an object's public address, or null in any other address. */
export function objectKeyOf(address: string): string | null {
  const start = address.indexOf(PUBLIC_ADDRESS_PART);
  return start < 0 ? null : address.slice(start + PUBLIC_ADDRESS_PART.length);
}
