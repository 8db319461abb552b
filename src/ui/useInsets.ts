import {useContext} from 'react';
import {SafeAreaInsetsContext} from 'react-native-safe-area-context';

const NONE = {top: 0, right: 0, bottom: 0, left: 0};

/** The parts of the screen's edges that the system draws over; none where nobody measures them. */
export function useInsets() {
  return useContext(SafeAreaInsetsContext) ?? NONE;
}
