export function onLeavingApp(listener: () => void): () => void {
  // A phone's browser may end a hidden page without another event. A reload may raise only `pagehide`.
  const hear = () => document.visibilityState === 'hidden' && listener();
  document.addEventListener('visibilitychange', hear);
  window.addEventListener('pagehide', listener);
  return () => {
    document.removeEventListener('visibilitychange', hear);
    window.removeEventListener('pagehide', listener);
  };
}
