import Svg, {Path} from 'react-native-svg';
import type {IconProps} from './types';

interface Glyph {
  /** Side of the square design grid; also the size unless `size` says otherwise. */
  grid: number;
  size?: number;
  color: string;
  path: string;
  /** Draws in `color` whatever the caller passes. */
  keepsColor?: boolean;
}

interface LineGlyph extends Glyph {
  width: number;
  opacity?: number;
}

interface SolidGlyph extends Glyph {
  evenOdd?: boolean;
  opacity?: number;
}

/** An icon of one stroke, with round ends and corners. */
export function lineIcon({grid, size: ownSize = grid, color: ownColor, path, ...glyph}: LineGlyph) {
  return function LineIcon({size = ownSize, color = ownColor}: IconProps) {
    return (
      <Svg width={size} height={size} viewBox={`0 0 ${grid} ${grid}`} fill="none">
        <Path
          d={path}
          stroke={glyph.keepsColor ? ownColor : color}
          strokeWidth={glyph.width}
          strokeOpacity={glyph.opacity}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Svg>
    );
  };
}

/** An icon of one filled shape. */
export function solidIcon({grid, size: ownSize = grid, color: ownColor, path, ...glyph}: SolidGlyph) {
  return function SolidIcon({size = ownSize, color = ownColor}: IconProps) {
    return (
      <Svg width={size} height={size} viewBox={`0 0 ${grid} ${grid}`} fill="none">
        <Path
          d={path}
          fill={glyph.keepsColor ? ownColor : color}
          fillOpacity={glyph.opacity}
          fillRule={glyph.evenOdd ? 'evenodd' : 'nonzero'}
        />
      </Svg>
    );
  };
}
