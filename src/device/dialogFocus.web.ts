import {useEffect} from 'react';

/**
 * Gives a dialog that opens the focus itself. The toolkit would hand it to the first button, which then
 * wears a frame that nobody asked for and takes the Enter key of somebody who is still typing.
 */
export function useDialogFocus(): void {
  useEffect(() => {
    // The newest dialog is the last one in the page.
    const dialog = [...document.querySelectorAll<HTMLElement>('[aria-modal="true"]')].at(-1);
    if (!dialog || dialog.contains(document.activeElement)) return;
    dialog.tabIndex = -1;
    dialog.style.outline = 'none';
    dialog.focus({preventScroll: true});
  }, []);
}
