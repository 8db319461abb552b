import {useCallback, useRef} from 'react';

/** Lets one row of a list stand swiped open at a time; rows tell of their opening by `keepOneOpen`. */
export function useOneOpenRow() {
  const open = useRef<{id: number; close: () => void}>(undefined);
  const closeRow = useCallback(() => {
    open.current?.close();
    open.current = undefined;
  }, []);
  const keepOneOpen = useCallback(
    ({id}: {id: number}, close: () => void) => {
      if (open.current?.id !== id) closeRow();
      open.current = {id, close};
    },
    [closeRow],
  );
  return {closeRow, keepOneOpen};
}
