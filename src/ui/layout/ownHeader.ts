import {createContext, useContext, useLayoutEffect} from 'react';

/** Given by a frame that has a header for pages without one. The result takes the claim back. */
export const HeaderClaimContext = createContext<(() => () => void) | null>(null);

/** Tells such a frame that the page brings its own, so that two never stand above each other. */
export function useOwnHeader(): void {
  const claim = useContext(HeaderClaimContext);
  useLayoutEffect(() => claim?.(), [claim]);
}
