import {useEffect, useEffectEvent} from 'react';
import {isDialogOpen} from '../repairs/dialogFocus.web';

const OWN_ENTRY = 'app';

/** What the back button does before it leaves a screen, the latest last. */
const ownSteps: (() => void)[] = [];

/** An entry of the page's history for the back button to take, in place of the page itself. */
function offerEntry() {
  if (window.history.state !== OWN_ENTRY) window.history.pushState(OWN_ENTRY, '');
}

/** Closes the dialog or sheet that lies on top, as the phone's back key does. */
function closeTopLayer(): boolean {
  // The system's own dialogs stand above everything else.
  const alert = [...document.querySelectorAll<HTMLDialogElement>('dialog[open]')].at(-1);
  if (alert) {
    alert.close();
    return true;
  }
  if (!isDialogOpen()) return false;
  document.dispatchEvent(new KeyboardEvent('keyup', {key: 'Escape'}));
  return true;
}

function takeOwnStep(): boolean {
  const step = ownSteps.at(-1);
  step?.();
  return step !== undefined;
}

/** Ends what the back button ends before it leaves a page. False if there is nothing of the kind. */
export const takeStepOnPage = (): boolean => closeTopLayer() || takeOwnStep();

/**
 * Makes the browser's back button the phone's back key. `goBack` tells whether there was a way back;
 * without one the page is left.
 */
export function useSystemBack(goBack: () => boolean): void {
  const takeStep = useEffectEvent(() => {
    if (takeStepOnPage() || goBack()) offerEntry();
    else window.history.back();
  });
  useEffect(() => {
    offerEntry();
    const onBack = () => takeStep();
    window.addEventListener('popstate', onBack);
    return () => window.removeEventListener('popstate', onBack);
  }, []);
}

export function useOwnBackStep(step: () => void, isInFront = true): void {
  const takeStep = useEffectEvent(step);
  useEffect(() => {
    if (!isInFront) return;
    const ownStep = () => takeStep();
    ownSteps.push(ownStep);
    return () => {
      ownSteps.splice(ownSteps.indexOf(ownStep), 1);
    };
  }, [isInFront]);
}
