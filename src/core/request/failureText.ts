/** The message that a thrown value carries, or the given text when it carries none. */
export function failureText(failure: unknown, fallback: string): string {
  if (typeof failure === 'string') return failure || fallback;
  if (typeof failure !== 'object' || failure === null || !('message' in failure)) return fallback;
  return typeof failure.message === 'string' && failure.message ? failure.message : fallback;
}
