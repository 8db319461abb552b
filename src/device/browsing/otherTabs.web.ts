export function onOtherTabsChange(listener: (key: string) => void): () => void {
  const hear = ({key}: StorageEvent) => {
    if (key !== null) listener(key);
  };
  window.addEventListener('storage', hear);
  return () => window.removeEventListener('storage', hear);
}

export function inOneTab(name: string, work: () => Promise<void>): Promise<void> {
  // Only a secure page has locks.
  const locks = navigator.locks as LockManager | undefined;
  return locks ? locks.request(name, work) : work();
}
