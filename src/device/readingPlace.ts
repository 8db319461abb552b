import type {FlatListProps} from 'react-native';
import type {ListHandle} from './readingPlace.types';

type KeepingProps = Pick<FlatListProps<unknown>, 'maintainVisibleContentPosition'>;

// The newest row grows at its end, so the place is taken from the row above it.
const KEEP: KeepingProps = {maintainVisibleContentPosition: {minIndexForVisible: 1}};
const LET_GO: KeepingProps = {};

/**
 * Keeps what is being read where it is while an inverted list grows below it. Gives props for the list.
 * At the newest end the place must not be kept: there the list shows what comes.
 */
export const useReadingPlace = (_list: ListHandle, isKept: boolean): KeepingProps => (isKept ? KEEP : LET_GO);
