/** Hears which entries of the browser's local storage another tab has changed. A phone has no other tabs. */
export function onOtherTabsChange(_listener: (key: string) => void): () => void {
  return () => undefined;
}

/** Runs the work in one tab at a time. When that one closes, the next in the queue begins. */
export function inOneTab(_name: string, work: () => Promise<void>): Promise<void> {
  return work();
}

/** Whether another tab is at such a work now. */
export const isInOtherTab = (_name: string): Promise<boolean> => Promise.resolve(false);
