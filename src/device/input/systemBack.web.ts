import {useEffect, useEffectEvent} from 'react';
import {takeStepOnPage} from './steps.web';

export {takeStepOnPage, useStep as useOwnBackStep, watchStepsOnPage} from './steps.web';

const OWN_ENTRY = 'app';

/** An entry of the page's history for the back button to take, in place of the page itself. */
function offerEntry() {
  if (window.history.state !== OWN_ENTRY) window.history.pushState(OWN_ENTRY, '');
}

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
