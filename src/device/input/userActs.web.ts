const ACTS = ['pointerdown', 'touchmove', 'wheel', 'keydown'] as const;

/** Tells whenever the user does something on the page. */
export function watchUserActs(note: () => void): void {
  for (const act of ACTS) window.addEventListener(act, note, {capture: true, passive: true});
}
