import type {ViewStyle} from 'react-native';

/** What a list's scroll bar takes from its width. What stands above the list leaves as much free to line up with it. */
export const scrollBarRoom = (): number => 0;

/** For a list that keeps that room free while it is too short for a bar. */
export const keepsBarRoom = (): ViewStyle | undefined => undefined;
