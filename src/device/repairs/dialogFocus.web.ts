import {useEffect, useEffectEvent, useRef} from 'react';
import {offerBackStep} from '../input/backSteps.web';
import {wasForInputMethod} from '../input/composedKey.web';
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

/** The listeners of the open dialogs, the top one last. */
const listeners: unknown[] = [];

/**
 * Gives the Escape key and the back button to the dialog that opened last and has not been closed. The toolkit goes by their
 * animations: it passes over one that is still coming in, and wastes the key on one that is on its way out.
 */
export function useDialogEscape(isOpen: boolean, onEscape: (() => void) | undefined): void {
  const close = useEffectEvent(() => onEscape?.());
  useEffect(() => {
    if (!isOpen) return;
    const hear = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || listeners.at(-1) !== hear) return;
      event.stopImmediatePropagation();
      if (!wasForInputMethod(event)) close();
    };
    listeners.push(hear);
    window.addEventListener('keyup', hear, true);
    const withdrawStep = offerBackStep(() => close());
    return () => {
      withdrawStep();
      listeners.splice(listeners.indexOf(hear), 1);
      window.removeEventListener('keyup', hear, true);
    };
  }, [isOpen]);
}

export const focusedField = (): unknown => document.querySelector(':is(input, textarea):focus');
