import type {Ref} from 'react';
import {FlatList, type FlatListProps, type ViewStyle} from 'react-native';
import {useShortListEnd} from './useShortListEnd';

/** The browser would hold on to the list's foot as rows come in above it, and so ask for page after page. */
const FREE = {overflowAnchor: 'none'} as ViewStyle;

/** For every list that asks for more rows as its end comes near. */
export function GrowingList<Row>({style, ...list}: FlatListProps<Row> & {ref?: Ref<FlatList<Row>>}) {
  return <FlatList {...list} {...useShortListEnd(list)} style={[style, FREE]} />;
}
