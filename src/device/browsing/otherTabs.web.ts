export function onOtherTabsChange(listener: (key: string) => void): () => void {
  const hear = ({key}: StorageEvent) => {
    if (key !== null) listener(key);
  };
  window.addEventListener('storage', hear);
  return () => window.removeEventListener('storage', hear);
}

// Only a secure page has locks.
const locks = navigator.locks as LockManager | undefined;

export const inOneTab = (name: string, work: () => Promise<void>): Promise<void> =>
  locks ? locks.request(name, work) : work();

export const isInOtherTab = async (name: string): Promise<boolean> =>
  locks ? locks.request(name, {ifAvailable: true}, lock => lock === null) : false;
