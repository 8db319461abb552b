/** Takes the keys to a view that is no control itself, so that Tab goes on from there. */
export function focusView(view: HTMLElement | null | undefined): void {
  if (!view || view.hasAttribute('tabindex')) return view?.focus({preventScroll: true});
  view.tabIndex = -1;
  view.style.outline = 'none';
  view.focus({preventScroll: true});
  view.addEventListener('blur', () => view.removeAttribute('tabindex'), {once: true});
}
