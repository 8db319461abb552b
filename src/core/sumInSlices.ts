import {pause} from './pause';

const SLICE = 10;

/** Adds up what is costly to measure, and lets the screen have the thread between the slices. */
export async function sumInSlices<Item>(
  items: readonly Item[],
  measure: (item: Item) => number | Promise<number>,
): Promise<number> {
  let sum = 0;
  for (let from = 0; from < items.length; from += SLICE) {
    if (from > 0) await pause(0);
    for (const size of await Promise.all(items.slice(from, from + SLICE).map(measure))) sum += size;
  }
  return sum;
}
