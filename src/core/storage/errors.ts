export type StorageErrorCode =
  | 'STORAGE_QUOTA_EXCEEDED'
  | 'STORAGE_ACCESS_DENIED'
  | 'STORAGE_UNAVAILABLE'
  | 'ENCRYPTION_FAILED'
  | 'DECRYPTION_FAILED'
  | 'STORAGE_CORRUPTED';

export class StorageErrorImpl extends Error {
  override readonly name = 'StorageError';

  constructor(
    message: string,
    readonly code: StorageErrorCode,
    readonly key?: string,
    readonly originalError?: unknown,
  ) {
    super(message);
  }
}

export function createStorageError(
  message: string,
  code: StorageErrorCode,
  key?: string,
  originalError?: unknown,
): StorageErrorImpl {
  return new StorageErrorImpl(message, code, key, originalError);
}

export const isStorageError = (failure: unknown): failure is StorageErrorImpl =>
  failure instanceof StorageErrorImpl;

// Names and legacy codes of the web platform's exceptions.
const PLATFORM_FAILURES = [
  ['QuotaExceededError', 22, 'Storage quota exceeded', 'STORAGE_QUOTA_EXCEEDED'],
  ['SecurityError', 18, 'Storage access denied', 'STORAGE_ACCESS_DENIED'],
  ['InvalidAccessError', 15, 'Storage unavailable', 'STORAGE_UNAVAILABLE'],
] as const;

/** Turns any failure into a storage error. One that is already such an error comes back as it is. */
export function handleStorageError(failure: unknown, key?: string): StorageErrorImpl {
  if (isStorageError(failure)) return failure;
  const {name, code, message} = describe(failure);

  const known = PLATFORM_FAILURES.find(([knownName, knownCode]) => name === knownName || code === knownCode);
  if (known) return createStorageError(known[2], known[3], key, failure);

  if (message.includes('encrypt')) {
    return createStorageError('Encryption/decryption failed', 'ENCRYPTION_FAILED', key, failure);
  }
  if (message.includes('cipher')) {
    return createStorageError('Encryption/decryption failed', 'DECRYPTION_FAILED', key, failure);
  }
  return createStorageError(message || 'Unknown storage error', 'STORAGE_CORRUPTED', key, failure);
}

function describe(failure: unknown): {name?: unknown; code?: unknown; message: string} {
  if (typeof failure === 'string') return {message: failure};
  if (typeof failure !== 'object' || failure === null) return {message: ''};
  const {name, code, message} = failure as {name?: unknown; code?: unknown; message?: unknown};
  return {name, code, message: typeof message === 'string' ? message : ''};
}

export function logStorageError(error: StorageErrorImpl, context?: string): void {
  const {code, message, key, originalError} = error;
  console.error(`${context ? `[${context}] ` : ''}Storage Error [${code}]:`, {message, key, originalError});
}
