export type DragCursor = 'col-resize' | 'move' | 'grab' | 'grabbing';

/**
 * For the time of a drag: one cursor everywhere, no text selected, nothing hovered, and no frame that would
 * keep the pointer's moves to itself. Gives the function that lets go.
 */
export function holdPointer(cursor: DragCursor): () => void {
  const cover = document.createElement('div');
  cover.style.cssText = `position: fixed; inset: 0; z-index: 2147483647; cursor: ${cursor}`;
  document.body.append(cover);
  Object.assign(document.body.style, {cursor, userSelect: 'none'});
  return () => {
    cover.remove();
    Object.assign(document.body.style, {cursor: '', userSelect: ''});
  };
}

export const dragCursor = (cursor: DragCursor): object => ({cursor, touchAction: 'none', userSelect: 'none'});

// The toolkit takes the values of such a style as class names.
export const DRAGGABLE_HEADER: object = {$$css: true, dragged: 'draggable-header'};
