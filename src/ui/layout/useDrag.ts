import {useEffect, useLayoutEffect, useState} from 'react';
import {PanResponder, type GestureResponderHandlers} from 'react-native';
import {holdPointer, type DragCursor} from '@/device/input/holdPointer';

/** Called as a drag begins. Gives what follows it: told how far the pointer is from where it began. */
type DragStart = () => (dx: number, dy: number) => void;

function createDrag(cursor: DragCursor, firstStart: DragStart) {
  let start = firstStart;
  let follow: ReturnType<DragStart> | undefined;
  let letGo: (() => void) | undefined;

  function end() {
    letGo?.();
    letGo = follow = undefined;
  }

  const {panHandlers} = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    onPanResponderTerminationRequest: () => false,
    onPanResponderGrant() {
      end();
      follow = start();
      letGo = holdPointer(cursor);
    },
    onPanResponderMove: (_event, {dx, dy}) => follow?.(dx, dy),
    onPanResponderRelease: end,
    onPanResponderTerminate: end,
  });
  return {panHandlers, end, startWith: (now: DragStart) => void (start = now)};
}

/** The handlers of a view that is dragged. Give the view `dragCursor(cursor)` as a style too. */
export function useDrag(cursor: DragCursor, onStart: DragStart): GestureResponderHandlers {
  const [drag] = useState(() => createDrag(cursor, onStart));
  useLayoutEffect(() => drag.startWith(onStart));
  // The page gets its cursor and its selection back also when the view goes in the middle of a drag.
  useEffect(() => drag.end, [drag]);
  return drag.panHandlers;
}
