/** A row in sight, and how far below the list's upper edge it begins. */
export interface RowPlace {
  key: string;
  top: number;
}

const topOf = (element: HTMLElement) => element.getBoundingClientRect().top;

/** Knows which rows of a list are drawn and where, and about how far down each of the others begins. */
export function createRowPlaces() {
  const drawn = new Map<string, HTMLElement>();
  const heights = new Map<string, number>();
  /** For a row that was never drawn. It stays as it is: with it, all of them above the reader's row would grow. */
  let guess = 0;
  let offsets: {keys: readonly string[]; values: Float64Array} | undefined;

  function note(key: string, height: number): void {
    if (height === 0 || height === heights.get(key)) return;
    heights.set(key, height);
    offsets = undefined;
  }

  const observer = new ResizeObserver(entries => {
    for (const {target} of entries) {
      const key = (target as HTMLElement).dataset.row;
      if (key !== undefined) note(key, (target as HTMLElement).offsetHeight);
    }
  });

  function offsetsOf(keys: readonly string[]): Float64Array {
    if (offsets?.keys === keys) return offsets.values;
    if (heights.size > 0)
      guess ||= [...heights.values()].reduce((sum, height) => sum + height) / heights.size;
    const values = new Float64Array(keys.length + 1);
    for (const [index, key] of keys.entries())
      values[index + 1] = values[index]! + (heights.get(key) ?? guess);
    offsets = {keys, values};
    return values;
  }

  return {
    /** Follows a drawn row until the returned function is called. */
    watch(key: string, element: HTMLElement): () => void {
      element.dataset.row = key;
      drawn.set(key, element);
      note(key, element.offsetHeight);
      observer.observe(element);
      return () => {
        observer.unobserve(element);
        if (drawn.get(key) === element) drawn.delete(key);
      };
    },

    layoutOf(keys: readonly string[], index: number) {
      const values = offsetsOf(keys);
      const offset = values[index] ?? 0;
      return {index, offset, length: (values[index + 1] ?? offset) - offset};
    },

    firstInSight(scroller: HTMLElement): RowPlace | undefined {
      const edge = topOf(scroller);
      let first: RowPlace | undefined;
      for (const [key, row] of drawn) {
        const {top, bottom} = row.getBoundingClientRect();
        if (bottom > edge && (!first || top - edge < first.top)) first = {key, top: top - edge};
      }
      return first;
    },

    /** Scrolls a row to its place; false where it is not drawn. */
    align({key, top}: RowPlace, scroller: HTMLElement): boolean {
      const row = drawn.get(key);
      if (!row) return false;
      const shift = topOf(row) - topOf(scroller) - top;
      if (Math.abs(shift) >= 1) scroller.scrollTop += shift;
      return true;
    },
  };
}
