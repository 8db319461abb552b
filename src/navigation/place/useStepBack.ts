import {useCallback, useContext} from 'react';
import {useSimpleNavigation} from '../simpleNavigation';
import {PlacesContext} from './PlacesContext';

/**
 * Closes what was opened on a page as the browser's Back does. Where that would leave the app, and on the phone,
 * whose screens have a history of their own, it does what is given.
 */
export function useStepBack(): (otherwise: () => void) => void {
  const places = useContext(PlacesContext);
  const goBack = useSimpleNavigation(router => router.goBack);
  return useCallback(otherwise => (places?.canStepBack() ? goBack() : otherwise()), [places, goBack]);
}
