import type {Ref} from 'react';
import type {FlatList, FlatListProps} from 'react-native';

export type SteadyListProps<Row> = Omit<
  FlatListProps<Row>,
  'data' | 'keyExtractor' | 'onScroll' | 'scrollEventThrottle' | 'CellRendererComponent'
> & {
  data: readonly Row[];
  keyExtractor: (row: Row) => string;
  /** What was searched and filtered for. When that changes, the list starts at its top again. */
  question?: string;
  onScrolled?: (offset: number) => void;
  ref?: Ref<FlatList<Row>>;
};
