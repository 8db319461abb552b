import {createContext, useContext, useLayoutEffect} from 'react';

/** For pages in a frame with a header: calling it hides that one, and its result brings it back. */
export const HeaderClaimContext = createContext<(() => () => void) | null>(null);

/** Tells such a frame that the page brings its own, so that two never stand above each other. */
export function useOwnHeader(): void {
  const claim = useContext(HeaderClaimContext);
  useLayoutEffect(() => claim?.(), [claim]);
}
