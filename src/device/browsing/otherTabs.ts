/** Hears which entries of the browser's local storage another tab has changed. A phone has no other tabs. */
export function onOtherTabsChange(_listener: (key: string) => void): () => void {
  return () => undefined;
}
