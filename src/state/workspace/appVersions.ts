import type {AppVersionItem} from './types';

// "24-beta" counts as 24 and a part that starts with no digit as 0.
const partsOf = (version: string) => version.split('.').map(part => Number(/^\d*/.exec(part)?.[0]));

/** 1 when the first dotted version is newer, -1 when it is older, 0 when they are equal. */
export function compareVersions(one: string, other: string): 1 | -1 | 0 {
  const [left, right] = [partsOf(one), partsOf(other)];
  for (let index = 0; index < Math.max(left.length, right.length); index += 1) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0);
    if (difference !== 0) return difference > 0 ? 1 : -1;
  }
  return 0;
}

export const newestFirst = (versions: readonly AppVersionItem[]): AppVersionItem[] =>
  [...versions].sort((one, other) => (other.id ?? 0) - (one.id ?? 0));
