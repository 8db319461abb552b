import {RefreshControl} from 'react-native';
import type {PullControlProps} from './PullControl.types';

/** Lets a list be pulled down at its top. */
export function PullControl({color, ...control}: PullControlProps) {
  return <RefreshControl {...control} colors={[color]} tintColor={color} />;
}
