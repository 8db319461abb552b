import {useEffect, useEffectEvent, useRef, useState} from 'react';
import type {MobileNavigation} from '@/navigation/navigate';

interface OwnSelectionOptions<Selection> {
  /** What the store holds now; null once it is cleared. */
  selected: Selection | null;
  /** Puts the selection back into the store. */
  select: (selection: Selection) => void;
  mobileNavigation: MobileNavigation | null | undefined;
}

const areSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/**
 * Every tab can have a page of its own open, while the store holds one selection for all of them. The hook that
 * this makes lets a page keep what it was opened for: another page's selection does not reach it, and when it
 * comes to the front again, the store gets its selection back. A page that is leaving keeps showing it too.
 */
export function createOwnSelection<Selection>() {
  /** What the page in front took last. A selection that differs from it was made for the next page in front. */
  let lastTaken: Selection | null = null;

  return function useOwnSelection({selected, select, mobileNavigation}: OwnSelectionOptions<Selection>) {
    const [own, setOwn] = useState(selected);
    const isInFront = useRef(true);

    const take = (selection: Selection) => {
      lastTaken = selection;
      if (!areSame(own, selection)) setOwn(selection);
    };

    const follow = useEffectEvent(() => {
      if (isInFront.current && selected) take(selected);
    });
    useEffect(() => follow(), [selected]);

    const comeToFront = useEffectEvent(() => {
      isInFront.current = true;
      if (selected && !areSame(selected, lastTaken)) take(selected);
      else if (own) {
        lastTaken = own;
        if (!areSame(selected, own)) select(own);
      }
    });
    useEffect(() => {
      const stops = [
        mobileNavigation?.addListener('focus', comeToFront),
        mobileNavigation?.addListener('blur', () => {
          isInFront.current = false;
        }),
      ];
      return () => stops.forEach(stop => stop?.());
    }, [mobileNavigation]);

    return own;
  };
}
