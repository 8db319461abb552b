import type {ComponentType} from 'react';

export interface IconProps {
  /** Side of the icon's box in layout units. */
  size?: number;
  /** Replaces the icon's main colour; a few icons keep their own. */
  color?: string;
}

export type Icon = ComponentType<IconProps>;
