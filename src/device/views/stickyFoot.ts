import type {ViewStyle} from 'react-native';

/** Keeps a view at the lower edge of its scroller until its own place comes into sight. Only a browser can. */
export const STICKY_FOOT: ViewStyle = {};
