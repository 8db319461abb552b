const MOST_BYTES = 255;

const byteLength = (text: string) => new TextEncoder().encode(text).length;

/**
 * The name as a phone can store it: slashes would lead out of the folder, and a Chinese character takes three of
 * the few bytes that there are. The ending stays.
 */
export function storableName(name: string): string {
  const ending = /\.[^./\\]{1,10}$/.exec(name)?.[0] ?? '';
  const stem = Array.from(name.slice(0, name.length - ending.length).replace(/[/\\]/g, '_'));
  while (byteLength(stem.join('') + ending) > MOST_BYTES) stem.pop();
  return stem.join('') + ending;
}
