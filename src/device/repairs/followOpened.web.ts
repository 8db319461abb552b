import {focusView} from './focusView.web';

/**
 * What a list beside the page opens lies behind all of its rows. Whoever opens it with the keys gets there at once,
 * and from there back to the row.
 */
export function followOpened(): void {
  const row = document.activeElement;
  const page = document.querySelector<HTMLElement>('[role=main]');
  if (!page || !(row instanceof HTMLElement) || !row.matches(':focus-visible')) return;
  focusView(page);
  const goBack = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || !event.shiftKey || event.target !== page || !row.isConnected) return;
    event.preventDefault();
    row.focus();
  };
  page.addEventListener('keydown', goBack);
  page.addEventListener('blur', () => page.removeEventListener('keydown', goBack), {once: true});
}
