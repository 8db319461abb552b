import {useEffect, useRef} from 'react';
import type {LayoutRectangle, ScrollViewInstance, ScrollViewProps} from 'react-native';

/** Keeps the chosen entry of a sideways strip in view, also one that was not chosen there. */
export function useChosenInView<Key>(chosen: Key) {
  const scroller = useRef<ScrollViewInstance>(null);
  const width = useRef(0);
  const boxes = useRef(new Map<Key, LayoutRectangle>());

  const bringIntoView = (key: Key) => {
    const box = boxes.current.get(key);
    if (box && width.current > 0)
      scroller.current?.scrollTo({x: Math.max(0, box.x + (box.width - width.current) / 2)});
  };
  useEffect(() => bringIntoView(chosen), [chosen]);

  return {
    scroller,
    onStripLayout: (({nativeEvent}) => {
      width.current = nativeEvent.layout.width;
      bringIntoView(chosen);
    }) satisfies ScrollViewProps['onLayout'],
    /** Tells where an entry stands in the strip. */
    noteEntry(key: Key, box: LayoutRectangle) {
      boxes.current.set(key, box);
      if (key === chosen) bringIntoView(key);
    },
  };
}
