import type {ConsoleWriters} from './globals';

/** The host mirrors lines by their first word, and its errors leave the device: no markup, no message texts. */
export function logOf(operation: string): ConsoleWriters {
  const writer =
    (level: keyof ConsoleWriters) =>
    (words: unknown, ...values: unknown[]) =>
      console[level](`[OneTalk][${operation}] ${String(words)}`, ...values);
  return {
    log: writer('log'),
    error: writer('error'),
    warn: writer('warn'),
    info: writer('info'),
    debug: writer('debug'),
  };
}

export const reasonOf = (failure: unknown, otherwise = String(failure)): string =>
  (failure as {message?: string} | null | undefined)?.message || otherwise;
