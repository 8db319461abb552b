/** Gives the new value, but with every part that equals the old one's as the old object. */
export function keepUnchanged<T>(old: unknown, next: T): T {
  if (Object.is(old, next)) return next;
  if (typeof old !== 'object' || typeof next !== 'object' || !old || !next) return next;
  if (Array.isArray(next)) {
    if (!Array.isArray(old)) return next;
    const kept = next.map((item, index) => keepUnchanged(old[index], item));
    const isSame = old.length === kept.length && kept.every((item, index) => item === old[index]);
    return (isSame ? old : kept) as T;
  }
  const before = old as Record<string, unknown>;
  const entries = Object.entries(next).map(
    ([key, value]) => [key, keepUnchanged(before[key], value)] as const,
  );
  const isSame =
    entries.length === Object.keys(old).length && entries.every(([key, value]) => value === before[key]);
  return isSame ? (old as T) : (Object.fromEntries(entries) as T);
}
