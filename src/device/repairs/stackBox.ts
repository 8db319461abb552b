import type {ViewStyle} from 'react-native';

/** The style of a box whose parts stand one below the other and are many. */
export const stackBox: ViewStyle = {};
