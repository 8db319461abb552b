import {useContext, useLayoutEffect, useRef, useState} from 'react';
import {keepRowsPlace, PlacedRow, type RowsPlace, type ScrolledView} from '@/device/views/rowsPlace';
import {PlacesContext} from './PlacesContext';

/** For a list whose way to its place leads past rows of unknown heights. */
const HURRY = {maxToRenderPerBatch: 50, updateCellsBatchingPeriod: 0, windowSize: 21};

/**
 * For the last properties of a list or a scroll view, which then shows the same part again when the user comes back to it.
 * Without a name nothing is kept.
 */
export function useListPlace<List extends ScrolledView>(name: string | undefined) {
  const places = useContext(PlacesContext);
  const ref = useRef<List>(null);
  const [isOnItsWay, setIsOnItsWay] = useState(() => places?.read(name ?? '') !== undefined);

  useLayoutEffect(() => {
    if (!places || !ref.current || name === undefined) return undefined;
    const stopKeeping = places.keep(name);
    const stop = keepRowsPlace(
      ref.current,
      places.read(name) as RowsPlace | undefined,
      place => places.write(name, place),
      () => setIsOnItsWay(false),
    );
    return () => {
      stop();
      stopKeeping();
    };
  }, [places, name]);

  return {ref, CellRendererComponent: places ? PlacedRow : undefined, ...(isOnItsWay && HURRY)};
}
