import type {Ref} from 'react';
import type {FlatList, FlatListProps} from 'react-native';

export type SteadyListProps<Row> = Omit<
  FlatListProps<Row>,
  'data' | 'keyExtractor' | 'onScroll' | 'scrollEventThrottle' | 'CellRendererComponent'
> & {
  data: readonly Row[];
  keyExtractor: (row: Row) => string;
  /** What the rows answer to. The answer to another question is shown from its top. */
  question?: string;
  onScrolled?: () => void;
  ref?: Ref<FlatList<Row>>;
};
