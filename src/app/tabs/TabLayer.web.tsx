import {useIsFocused} from '@react-navigation/native';
import type {PropsWithChildren} from 'react';

/**
 * Hides a tab that is not in front. The navigator only lays it underneath, where the browser would still
 * find its texts and reach its controls. Hidden this way, it keeps its size and scroll positions.
 */
export function TabLayer({children}: PropsWithChildren) {
  const isInFront = useIsFocused();
  return (
    <div style={{display: 'flex', flex: 1, minHeight: 0, visibility: isInFront ? 'inherit' : 'hidden'}}>
      {children}
    </div>
  );
}
