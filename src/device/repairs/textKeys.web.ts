import {focusView} from './focusView.web';
import {findOpenText} from './printing.web';

/** What takes the keys for itself while it has the focus. */
export const KEY_TAKERS =
  'input, textarea, select, [contenteditable], [role=menu], [role=listbox], [role=dialog], [aria-modal=true], video';

const PAGE_KEYS = ['PageUp', 'PageDown', 'Home', 'End'];
const STEP_KEYS = [' ', 'ArrowUp', 'ArrowDown'];

/**
 * The app fills the window and scrolls inside it, so a browser finds nothing to scroll before something in the text
 * has the focus. The text takes it with the first such key, from the list beside the page too.
 */
export function letKeysScrollTexts(): void {
  // A chat hears the keys before the window does, and keeps them.
  window.addEventListener('keydown', ({key, target, defaultPrevented, altKey, ctrlKey, metaKey}) => {
    if (defaultPrevented || altKey || ctrlKey || metaKey || !(target instanceof Element)) return;
    const isAtNothing = target.matches('body, [role=main]');
    if (!PAGE_KEYS.includes(key) && !(isAtNothing && STEP_KEYS.includes(key))) return;
    if (!isAtNothing && target.closest(`[role=main], ${KEY_TAKERS}`)) return;
    const text = findOpenText();
    const dialog = document.querySelector('[aria-modal=true]');
    if (!dialog || dialog.contains(text ?? null)) focusView(text);
  });
}
