import {useLayoutEffect} from 'react';
import type {ListHandle} from './readingPlace.types';

const NO_PROPS = {};

/** How far the upper edge of each row is from the newest end. The list stands on its head: up is down in the page. */
const findUpperEdges = (rows: HTMLCollection) =>
  new Map([...rows].map(row => [row, row instanceof HTMLElement ? row.offsetTop + row.offsetHeight : 0]));

/** A browser keeps places too, but not inside a row that grows upside down. */
export function useReadingPlace(list: ListHandle, isKept: boolean): object {
  useLayoutEffect(() => {
    const scroller = list.current?.getScrollableNode?.();
    const content = scroller instanceof HTMLElement ? scroller.firstElementChild : null;
    if (!isKept || !(scroller instanceof HTMLElement) || !content) return;

    scroller.style.setProperty('overflow-anchor', 'none');
    let edges = findUpperEdges(content.children);
    // Told after the layout and before the paint, so that the shift is never seen. Only the rows are compared:
    // what the user has scrolled in the meantime stays scrolled.
    const observer = new ResizeObserver(() => {
      const before = edges;
      edges = findUpperEdges(content.children);
      const top = scroller.scrollTop + scroller.clientHeight;
      const [row, edge] = [...before].find(([row, edge]) => edge >= top && edges.has(row)) ?? [];
      if (row && edge) scroller.scrollTop += edges.get(row)! - edge;
    });
    observer.observe(content);
    return () => {
      observer.disconnect();
      scroller.style.removeProperty('overflow-anchor');
    };
  }, [isKept, list]);
  return NO_PROPS;
}
