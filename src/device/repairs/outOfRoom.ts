import type {ViewProps} from 'react-native';

/** For a box that cuts its content off where it is narrower than 96. A phone has no keyboard to find what is cut. */
export const OUT_OF_ROOM: ViewProps = {};
