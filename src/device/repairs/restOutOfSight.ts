import type {RefObject} from 'react';
import type {HostInstance} from 'react-native';

/** The phone's system draws only what can be seen. */
export function useRestOutOfSight(
  _box: RefObject<HostInstance | null>,
  _isFinished: boolean,
  _isFar: boolean,
) {}
