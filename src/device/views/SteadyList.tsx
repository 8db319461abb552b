import {useEffect, useImperativeHandle, useRef, useState} from 'react';
import type {FlatList} from 'react-native';
import {GrowingList} from './GrowingList';
import type {SteadyListProps} from './SteadyList.types';

const KEEP_PLACE = {minIndexForVisible: 0};

/** A list that shows the same rows while others come or go above them. At its top it shows what comes. */
export function SteadyList<Row>({question, onScrolled, ref, ...list}: SteadyListProps<Row>) {
  const own = useRef<FlatList<Row>>(null);
  useImperativeHandle(ref, () => own.current!);
  const [isAtTop, setIsAtTop] = useState(true);
  useEffect(() => own.current?.scrollToOffset({offset: 0, animated: false}), [question]);
  return (
    <GrowingList
      {...list}
      ref={own}
      scrollEventThrottle={16}
      onScroll={({nativeEvent}) => {
        const {y} = nativeEvent.contentOffset;
        setIsAtTop(y <= 0);
        onScrolled?.(y);
      }}
      maintainVisibleContentPosition={isAtTop ? undefined : KEEP_PLACE}
    />
  );
}
