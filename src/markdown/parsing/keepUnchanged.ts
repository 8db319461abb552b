/** Gives the new value, which nobody else holds yet, but with every part that equals the old one's as the old object. */
export function keepUnchanged<T>(old: unknown, next: T): T {
  if (typeof old !== 'object' || typeof next !== 'object' || !old || !next) return next;
  const before = old as Record<string, unknown>;
  const after = next as Record<string, unknown>;
  const keys = Object.keys(after);
  for (const key of keys) after[key] = keepUnchanged(before[key], after[key]);
  const isSame = keys.length === Object.keys(before).length && keys.every(key => after[key] === before[key]);
  return isSame ? (old as T) : next;
}
