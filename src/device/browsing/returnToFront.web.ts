export function onReturnToFront(listener: (awayMs: number) => void): () => void {
  let leftAt: number | undefined;

  // Two windows side by side are both visible, so the focus counts too. A frame inside the page may have it.
  const isInFront = () => document.visibilityState === 'visible' && document.hasFocus();
  function look() {
    if (!isInFront()) {
      leftAt ??= Date.now();
      return;
    }
    if (leftAt === undefined) return;
    const awayMs = Date.now() - leftAt;
    leftAt = undefined;
    listener(awayMs);
  }

  // A page may be opened behind another one, and looked at much later.
  look();
  document.addEventListener('visibilitychange', look);
  window.addEventListener('focus', look);
  window.addEventListener('blur', look);
  return () => {
    document.removeEventListener('visibilitychange', look);
    window.removeEventListener('focus', look);
    window.removeEventListener('blur', look);
  };
}
