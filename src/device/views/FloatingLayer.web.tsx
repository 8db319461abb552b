import type {PropsWithChildren, ReactNode} from 'react';
import {createPortal} from 'react-dom';

// The toolkit's dialogs stand at 9999.
const OVER_EVERYTHING = {position: 'fixed', inset: 0, zIndex: 10_000, pointerEvents: 'none'} as const;

/** A layer over the whole window that takes neither the focus nor the pointer from what lies beneath. */
export function FloatingLayer({children}: PropsWithChildren): ReactNode {
  return createPortal(<div style={OVER_EVERYTHING}>{children}</div>, document.body);
}
