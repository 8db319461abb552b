import {useLayoutEffect} from 'react';
import type {ListHandle} from './readingPlace.types';

const NO_PROPS = {};

/** The row that stands at the upper edge of the view, and how far its own upper edge is from there. */
function findPlace(scroller: HTMLElement, rows: HTMLCollection) {
  // The list stands on its head: up on the screen is down in the page.
  const edge = scroller.scrollTop + scroller.clientHeight;
  for (const row of rows) {
    if (row instanceof HTMLElement && row.offsetTop + row.offsetHeight >= edge) {
      return {row, distance: row.offsetTop + row.offsetHeight - scroller.scrollTop};
    }
  }
  return undefined;
}

/** A browser keeps places too, but not inside a row that grows upside down. */
export function useReadingPlace(list: ListHandle, isKept: boolean): object {
  useLayoutEffect(() => {
    const scroller = list.current?.getScrollableNode?.();
    const content = scroller instanceof HTMLElement ? scroller.firstElementChild : null;
    if (!isKept || !(scroller instanceof HTMLElement) || !content) return;

    scroller.style.setProperty('overflow-anchor', 'none');
    let place = findPlace(scroller, content.children);
    const remember = () => {
      place = findPlace(scroller, content.children);
    };
    // Told after the layout and before the paint, so that the shift is never seen.
    const observer = new ResizeObserver(() => {
      if (place?.row.isConnected) {
        const distance = place.row.offsetTop + place.row.offsetHeight - scroller.scrollTop;
        scroller.scrollTop += distance - place.distance;
      }
      remember();
    });
    observer.observe(content);
    scroller.addEventListener('scroll', remember, {passive: true});
    return () => {
      observer.disconnect();
      scroller.removeEventListener('scroll', remember);
      scroller.style.removeProperty('overflow-anchor');
    };
  }, [isKept, list]);
  return NO_PROPS;
}
