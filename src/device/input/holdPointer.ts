export type DragCursor = 'col-resize' | 'move' | 'grab' | 'grabbing';

/** A finger needs no help to stay with what it drags. Gives the function that lets go. */
export function holdPointer(_cursor: DragCursor): () => void {
  return () => undefined;
}

/** The style of something that can be dragged. */
export const dragCursor = (_cursor: DragCursor): object => ({});

/** The style by which a page finds the header that a floating window is dragged by. */
export const DRAGGABLE_HEADER: object = {};
