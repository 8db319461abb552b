import type {Ref} from 'react';
import {FlatList, type FlatListProps} from 'react-native';

/** For every list that asks for more rows as its end comes near. */
export const GrowingList = <Row,>(list: FlatListProps<Row> & {ref?: Ref<FlatList<Row>>}) => (
  // The toolkit's lists drop the other spelling of the name.
  <FlatList {...list} accessibilityLabel={list['aria-label']} />
);
