import type {Ref} from 'react';
import {FlatList, type FlatListProps} from 'react-native';
import {useShortListEnd} from './useShortListEnd';

/** For every list that asks for more rows as its end comes near. */
export const GrowingList = <Row,>(list: FlatListProps<Row> & {ref?: Ref<FlatList<Row>>}) => (
  // The toolkit's lists do not pass `aria-label` on.
  <FlatList {...list} {...useShortListEnd(list)} accessibilityLabel={list['aria-label']} />
);
