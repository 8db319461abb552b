import type {StyleProp, ViewStyle} from 'react-native';

export interface Motion {
  axis: 'x' | 'y';
  /** How far from its place the thing is at which part of the cycle, from 0 to 1. Straight lines join the stops. */
  stops: readonly (readonly [part: number, offset: number])[];
  cycleMs: number;
  delayMs?: number;
}

export interface MovingProps {
  /** Read once. */
  motion: Motion;
  style?: StyleProp<ViewStyle>;
}
