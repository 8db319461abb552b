export interface Picture {
  /** Below assets/. */
  path: string;
  /** Size on the screen in layout units. */
  width: number;
  height: number;
  /** Pixels for each layout unit. */
  scale: number;
  /** What stands inside the svg element, drawn on `grid` or on the layout units. */
  drawing: string;
  grid?: string;
}

export const INK = '#2D3644';
export const TEAL = '#40D2BF';
export const BLUE = '#5369D7';
export const GREY = '#ABAFB4';

/** Round strokes of one width and colour: the hand in which every glyph is drawn. */
export const line = (path: string, color = INK, width = 1.667) =>
  `<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

export const fill = (path: string, color = INK) => `<path d="${path}" fill="${color}" fill-rule="evenodd"/>`;
