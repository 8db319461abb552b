import {useContext, useEffectEvent, useLayoutEffect, useRef, useState} from 'react';
import type {OpenPart, OpenThing} from './places';
import {PlacesContext} from './PlacesContext';

interface OpenThingOptions<T> extends Pick<OpenPart, 'isPagesOwn'> {
  /** Opens it again, at once or when it has been read. */
  show: (thing: T) => void;
  /** The thing that was open before has only got another key, or is gone: Back need not lead to it. */
  isInPlaceOf?: (before: T) => boolean;
}

/**
 * Makes each thing that the user opens on a page a step of the browser's history, which also survives a reload.
 * Tells whether the page has what it left open, and can be drawn.
 */
export function useOpenThing<T extends OpenThing>(
  name: string,
  open: T,
  {show, isInPlaceOf, isPagesOwn}: OpenThingOptions<T>,
): boolean {
  const places = useContext(PlacesContext);
  const [isRestored, setIsRestored] = useState(places === null);
  const notedKey = useRef(open.key);
  const current = useEffectEvent(() => open);
  const showAgain = useEffectEvent((thing: OpenThing) => show(thing as T));

  useLayoutEffect(() => {
    notedKey.current = current().key;
    const part = {isPagesOwn, current: () => current(), show: (thing: OpenThing) => showAgain(thing)};
    const stop = places?.follow(name, part);
    // oxlint-disable-next-line react/set-state-in-effect -- a store must not change while a page is drawn
    setIsRestored(true);
    return stop;
  }, [places, name, isPagesOwn]);

  const noteOpened = useEffectEvent(() => {
    if (notedKey.current === open.key) return;
    notedKey.current = open.key;
    places?.noteOpened(name, before => isInPlaceOf?.(before as T) ?? false);
  });
  useLayoutEffect(() => noteOpened(), [open]);

  return isRestored;
}
