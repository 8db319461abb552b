import {useEffect, useRef} from 'react';
import type {LayoutRectangle, ScrollViewInstance, ScrollViewProps} from 'react-native';

/** Keeps the chosen entry of a sideways strip in view, also one that was not chosen there. */
export function useChosenInView<Key>(chosen: Key) {
  const scroller = useRef<ScrollViewInstance>(null);
  const width = useRef(0);
  const boxes = useRef(new Map<Key, LayoutRectangle>());
  // A browser reports sizes late, to the listener from before the choice, which has to find the newest one here.
  const latest = useRef(chosen);

  const bringIntoView = () => {
    const box = boxes.current.get(latest.current);
    if (box && width.current > 0)
      scroller.current?.scrollTo({x: Math.max(0, box.x + (box.width - width.current) / 2)});
  };
  useEffect(() => {
    latest.current = chosen;
    bringIntoView();
  }, [chosen]);

  return {
    scroller,
    onStripLayout: (({nativeEvent}) => {
      width.current = nativeEvent.layout.width;
      bringIntoView();
    }) satisfies ScrollViewProps['onLayout'],
    /** Tells where an entry stands in the strip. */
    noteEntry(key: Key, box: LayoutRectangle) {
      boxes.current.set(key, box);
      if (key === latest.current) bringIntoView();
    },
  };
}
