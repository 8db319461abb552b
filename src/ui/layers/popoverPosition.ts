import {clamp} from '@/core/clamp';

type PopoverSide = 'top' | 'bottom' | 'left' | 'right';
export type PopoverPlacement = PopoverSide | `${PopoverSide}-${'start' | 'end'}`;

export interface Size {
  width: number;
  height: number;
}

export interface Rect extends Size {
  x: number;
  y: number;
}

interface PopoverRequest {
  placement: PopoverPlacement;
  offset: number;
  allowFlip: boolean;
  safeMargin: number;
}

const OPPOSITE: Record<PopoverSide, PopoverSide> = {
  top: 'bottom',
  bottom: 'top',
  left: 'right',
  right: 'left',
};

function align(alignment: string | undefined, start: number, anchorLength: number, panelLength: number) {
  if (alignment === 'start') return start;
  if (alignment === 'end') return start + anchorLength - panelLength;
  return start + anchorLength / 2 - panelLength / 2;
}

function beside(side: PopoverSide, alignment: string | undefined, anchor: Rect, panel: Size, offset: number) {
  if (side === 'top' || side === 'bottom') {
    return {
      top: side === 'top' ? anchor.y - panel.height - offset : anchor.y + anchor.height + offset,
      left: align(alignment, anchor.x, anchor.width, panel.width),
    };
  }
  return {
    top: align(alignment, anchor.y, anchor.height, panel.height),
    left: side === 'left' ? anchor.x - panel.width - offset : anchor.x + anchor.width + offset,
  };
}

/** Where the panel stands in the window: at the asked side, else opposite, always inside the room. */
export function popoverPosition(
  anchor: Rect,
  panel: Size,
  room: Rect,
  {placement, offset, allowFlip, safeMargin}: PopoverRequest,
) {
  const [side, alignment] = placement.split('-') as [PopoverSide, string?];
  let position = beside(side, alignment, anchor, panel, offset);

  const limits = {
    top: room.y + safeMargin,
    bottom: room.y + room.height - safeMargin,
    left: room.x + safeMargin,
    right: room.x + room.width - safeMargin,
  };
  const hasNoRoom = {
    top: position.top < limits.top,
    bottom: position.top + panel.height > limits.bottom,
    left: position.left < limits.left,
    right: position.left + panel.width > limits.right,
  };
  if (allowFlip && hasNoRoom[side]) {
    position = beside(OPPOSITE[side], alignment, anchor, panel, offset);
  }

  // A panel too large for the room keeps its beginning in it.
  return {
    top: clamp(position.top, limits.top, limits.bottom - panel.height),
    left: clamp(position.left, limits.left, limits.right - panel.width),
  };
}

const ARROW = {width: 6, height: 12};
const CORNER = 12;

/** Where the arrow of a panel stands; null for a panel that lies over its anchor. */
export function arrowPosition(anchor: Rect, panel: Rect) {
  const isRight = panel.x >= anchor.x + anchor.width;
  const isLeft = panel.x + panel.width <= anchor.x;
  if (!isRight && !isLeft) return uprightArrowPosition(anchor, panel);
  const middle = anchor.y + anchor.height / 2 - ARROW.height / 2;
  return {
    left: isRight ? panel.x - ARROW.width : panel.x + panel.width,
    top: clamp(middle, panel.y + CORNER, panel.y + panel.height - CORNER - ARROW.height),
    transform: [{scaleX: isRight ? 1 : -1}],
  };
}

/** The same drawing, turned about its middle. */
function uprightArrowPosition(anchor: Rect, panel: Rect) {
  const isBelow = panel.y >= anchor.y + anchor.height;
  const isAbove = panel.y + panel.height <= anchor.y;
  if (!isBelow && !isAbove) return null;
  const margin = CORNER + ARROW.height / 2;
  const x = clamp(anchor.x + anchor.width / 2, panel.x + margin, panel.x + panel.width - margin);
  const y = isBelow ? panel.y - ARROW.width / 2 : panel.y + panel.height + ARROW.width / 2;
  return {
    left: x - ARROW.width / 2,
    top: y - ARROW.height / 2,
    transform: [{rotate: isBelow ? '90deg' : '-90deg'}],
  };
}
