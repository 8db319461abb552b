import type {ReactElement, Ref} from 'react';

/** Within this distance of the newest message a list keeps to it. */
export const END_DISTANCE = 48;

export interface MessageListHandle {
  /** `atOnce` where rows are about to come: they would take the end away from a list that still glides. */
  scrollToNewest: (how?: {atOnce?: boolean}) => void;
  /** Brings the row at this place of `rows` into the middle of the view. */
  scrollToRow: (place: number) => void;
}

export interface MessageListProps<Row> {
  /** Newest first. The list opens at its newest row, which stands at the bottom. */
  rows: readonly Row[];
  /** Hand over the same functions as long as they give the same: new ones draw every row again. */
  keyOf: (row: Row, place: number) => string;
  /** One view, as wide as the list. */
  renderRow: (row: Row, place: number) => ReactElement;
  /** So many rows are thought to fill the view. A list that is wrong about it draws twice before it shows. */
  firstRows?: number;
  /** Stands above the oldest row. */
  header?: ReactElement | null;
  spaceAbove?: number;
  /** Stays clear below the newest row, for what floats there. */
  spaceBelow?: number;
  /** A wide window: there is a scroll bar, and more is drawn ahead. */
  isWide?: boolean;
  scrollEnabled?: boolean;
  /** What stands in the view stays there, also where the list would otherwise follow its growing end. */
  isHeld?: boolean;
  /** The reader has left the newest end, or is back there. */
  onAtEndChange?: (isAtEnd: boolean) => void;
  /** The oldest row is about to show. Told once, and again after more rows came or the reader was away. */
  onReachOldest?: () => void;
  /** The reader has pulled the list down while it stood at its oldest row. */
  onPullAtOldest?: () => void;
  ref?: Ref<MessageListHandle>;
}
