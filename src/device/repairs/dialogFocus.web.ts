import {useEffect, useEffectEvent, useRef} from 'react';

/**
 * Gives a dialog that opens the focus itself. The toolkit would hand it to the first button, which then
 * wears a frame that nobody asked for and takes the Enter key of somebody who is still typing.
 * A dialog that leaves gives it back to the button that opened it and lets go of it: the toolkit would keep it
 * until the dialog is out of sight, whatever the user has gone on to.
 */
export function useDialogFocus(isLeaving: boolean): void {
  const own = useRef<HTMLElement>(undefined);
  const opener = useRef<Element>(null);

  useEffect(() => {
    opener.current = document.activeElement;
    // The newest dialog is the last one in the page.
    const dialog = [...document.querySelectorAll<HTMLElement>('[aria-modal="true"]')].at(-1);
    own.current = dialog;
    if (!dialog || dialog.contains(document.activeElement)) return;
    dialog.tabIndex = -1;
    dialog.style.outline = 'none';
    dialog.focus({preventScroll: true});
  }, []);

  useEffect(() => {
    if (!isLeaving) return;
    let chosen: HTMLElement | undefined;
    // Heard before the toolkit, which listens at the document.
    const letGo = (event: FocusEvent) => {
      if (!(event.target instanceof HTMLElement) || own.current?.contains(event.target)) return;
      chosen = event.target;
      event.stopImmediatePropagation();
    };
    window.addEventListener('focus', letGo, true);
    const isFree = document.activeElement === document.body || own.current?.contains(document.activeElement);
    if (isFree && isButton(opener.current)) opener.current.focus({preventScroll: true});
    return () => {
      window.removeEventListener('focus', letGo, true);
      chosen?.focus({preventScroll: true});
    };
  }, [isLeaving]);
}

/** A text field is left alone: it would open the keyboard of a phone once more. */
const isButton = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && !element.matches('body, input, textarea');

/** The listeners of the open dialogs, the top one last. */
const listeners: unknown[] = [];

/**
 * Gives the Escape key to the dialog that opened last and has not been closed. The toolkit goes by their
 * animations: it passes over one that is still coming in, and wastes the key on one that is on its way out.
 */
export function useDialogEscape(isOpen: boolean, onEscape: (() => void) | undefined): void {
  const close = useEffectEvent(() => onEscape?.());
  useEffect(() => {
    if (!isOpen) return;
    const hear = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || listeners.at(-1) !== hear) return;
      event.stopImmediatePropagation();
      close();
    };
    listeners.push(hear);
    window.addEventListener('keyup', hear, true);
    return () => {
      listeners.splice(listeners.indexOf(hear), 1);
      window.removeEventListener('keyup', hear, true);
    };
  }, [isOpen]);
}

export const focusedField = (): unknown => document.querySelector(':is(input, textarea):focus');
