import {useEffect, useRef} from 'react';
import {useStep} from '../input/steps.web';
import type {LayerPhase} from './dialogFocus';
import {focusView} from './focusView.web';

/** Several may be on their way out at once, and the toolkit hands the focus from one to the next. */
const leavingDialogs = new Set<HTMLElement | undefined>();
const isInLeavingDialog = (element: Element | null) =>
  [...leavingDialogs].some(dialog => dialog?.contains(element));

/**
 * Gives a dialog that opens the focus itself. The toolkit would hand it to the first button, which then
 * wears a frame that nobody asked for and takes the Enter key of somebody who is still typing.
 * A dialog that leaves gives it back to the button that opened it and lets go of it: the toolkit would keep it
 * until the dialog is out of sight, whatever the user has gone on to.
 */
export function useDialogFocus(phase: LayerPhase): void {
  const isOpening = phase === 'opening';
  const isLeaving = phase === 'leaving';
  const own = useRef<HTMLElement>(undefined);
  const opener = useRef<Element>(null);
  const around = useRef<HTMLElement[]>([]);

  // Until this one is all there, the toolkit has the dialog below take back whatever focus leaves it.
  useEffect(() => {
    if (!isOpening) return;
    const keep = (event: FocusEvent) => {
      if (event.target instanceof Node && own.current?.contains(event.target)) event.stopPropagation();
    };
    window.addEventListener('focus', keep, true);
    return () => window.removeEventListener('focus', keep, true);
  }, [isOpening]);

  useEffect(() => {
    opener.current = document.activeElement;
    around.current = viewsAround(document.activeElement);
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
    const dialog = own.current;
    leavingDialogs.add(dialog);
    let chosen: HTMLElement | undefined;
    // Heard before the toolkit, which listens at the document. Other dialogs that are leaving hear it too.
    const letGo = (event: FocusEvent) => {
      if (!(event.target instanceof HTMLElement) || isInLeavingDialog(event.target)) return;
      chosen = event.target;
      event.stopPropagation();
    };
    window.addEventListener('focus', letGo, true);
    const isFree = document.activeElement === document.body || isInLeavingDialog(document.activeElement);
    if (isFree && isButton(opener.current)) {
      if (opener.current.isConnected) opener.current.focus({preventScroll: true});
      // The opener is gone, such as the menu of a row that was deleted. Tab goes on from its place, not the page's
      // start.
      else focusView(around.current.find(view => view.isConnected));
    }
    return () => {
      leavingDialogs.delete(dialog);
      window.removeEventListener('focus', letGo, true);
      chosen?.focus({preventScroll: true});
    };
  }, [isLeaving]);
}

/** The innermost first. */
function viewsAround(element: Element | null): HTMLElement[] {
  const views = [];
  for (let view = element?.parentElement; view && view !== document.body; view = view.parentElement)
    views.push(view);
  return views;
}

/** A text field is left alone: it would open the keyboard of a phone once more. */
const isButton = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && !element.matches('body, input, textarea');

/** A dialog that is still coming in hears Escape and the back button, one on its way out no more. */
export const useDialogEscape = (isOpen: boolean, onEscape: (() => void) | undefined): void =>
  useStep(() => onEscape?.(), isOpen);

export const focusedField = () => document.querySelector<HTMLInputElement>(':is(input, textarea):focus');

/** A wide window gives the caret to an empty field by itself. */
export const isWriting = (): boolean => Boolean(focusedField()?.value);
