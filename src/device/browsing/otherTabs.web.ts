export function onOtherTabsChange(listener: (key: string) => void): () => void {
  const hear = ({key}: StorageEvent) => {
    if (key !== null) listener(key);
  };
  window.addEventListener('storage', hear);
  return () => window.removeEventListener('storage', hear);
}
