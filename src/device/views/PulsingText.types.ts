import type {TextProps} from 'react-native';

export interface Pulse {
  /** The opacity at rest. */
  from: number;
  to: number;
  /** Each way. */
  durationMs: number;
}

export interface PulsingTextProps extends Pick<TextProps, 'numberOfLines' | 'style' | 'children'> {
  /** The same object from drawing to drawing. */
  pulse: Pulse;
  isPulsing: boolean;
}
