import type {ViewStyle} from 'react-native';

// A page that brings one of its elements into view scrolls every box around its frame, the app's too.
// "hidden" still lets a box be scrolled; this value, which the toolkit's types do not know, does not.
export const hiddenPageClip = {overflow: 'clip'} as unknown as ViewStyle;

/** Also keeps the page from taking the focus out of the field that the user is typing in. */
export const outOfReach = (isHidden: boolean): object => ({inert: isHidden});
