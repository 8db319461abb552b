import type {FlatListProps} from 'react-native';

/** Where a list is scrolled to. */
export interface RowsPlace {
  offset: number;
  /** The key of the first row in sight, and how much of it lies above the upper edge. */
  row?: string;
  above: number;
}

/** What a list or a scroll view is to its place: the toolkit's own handle. */
export interface ScrolledView {
  getScrollableNode?(): unknown;
  props?: unknown;
}

/** How the toolkit lets a list draw the frames of its rows. */
export type RowComponent = NonNullable<FlatListProps<unknown>['CellRendererComponent']>;

/** Draws the rows of a list whose place is kept. The phone needs none: its lists stay where they are. */
export const PlacedRow: RowComponent | undefined = undefined;

/** Scrolls the view to the place as soon as its row is there, and tells when, and where the user scrolls. */
export function keepRowsPlace(
  _view: ScrolledView,
  _place: RowsPlace | undefined,
  _onMove: (place: RowsPlace) => void,
  _onArrival: () => void,
): () => void {
  return () => {};
}
