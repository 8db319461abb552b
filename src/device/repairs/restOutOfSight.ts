import type {HostInstance} from 'react-native';

/** The phone's system draws only what can be seen. */
export const restOutOfSight =
  (_box: HostInstance | null): (() => void) =>
  () =>
    undefined;
