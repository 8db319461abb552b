import type {Page} from '@playwright/test';

interface Fiber {
  flags: number;
  memoizedProps: Record<string, unknown> | null;
  alternate: Fiber | null;
  child: Fiber | null;
  sibling: Fiber | null;
}

declare global {
  interface Window {
    redraws: {rows: number; cards: number; parses: number; components: number; commits: number};
  }
}

/**
 * Counts what React draws, through the hook that its developer tools use. It has to be in the page before the app
 * is. Counting takes time itself: don't time a page that counts. A row is what is handed a prop of that name.
 */
export function countRedraws(rowProp = 'message'): void {
  const DREW = 1;
  const counts = {rows: 0, cards: 0, parses: 0, components: 0, commits: 0};
  window.redraws = counts;

  // A row is made of several components that are handed its message; the outermost that draws stands for all.
  const countIn = (fiber: Fiber | null, isInRow: boolean) => {
    for (let next = fiber; next; next = next.sibling) {
      const isRow = Boolean(next.memoizedProps && rowProp in next.memoizedProps);
      const drew = (next.flags & DREW) !== 0;
      if (drew) {
        counts.components++;
        if (next.memoizedProps && 'company' in next.memoizedProps) counts.cards++;
        if (next.memoizedProps?.ast && next.memoizedProps.ast !== next.alternate?.memoizedProps?.ast)
          counts.parses++;
        if (isRow && !isInRow) counts.rows++;
      }
      // React hands an untouched part over as it is.
      if (next.child !== next.alternate?.child) countIn(next.child, isInRow || (drew && isRow));
    }
  };
  Object.assign(window, {
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      renderers: new Map(),
      inject: () => 1,
      onCommitFiberUnmount: () => undefined,
      onCommitFiberRoot: (_renderer: number, root: {current: Fiber}) => {
        counts.commits++;
        countIn(root.current, false);
      },
    },
  });
}

export const readRedraws = (page: Page) => page.evaluate(() => ({...window.redraws}));

/** Long texts and lists are drawn piece by piece, also when nothing is read any more. */
export async function untilAllIsDrawn(page: Page): Promise<void> {
  for (let before = -1; ;) {
    const {components} = await readRedraws(page);
    if (components === before) return;
    before = components;
    await page.waitForTimeout(500);
  }
}
