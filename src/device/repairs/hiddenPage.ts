import type {ViewStyle} from 'react-native';

/** For the layer around a page that works out of sight. A web view keeps its scrolling to itself. */
export const hiddenPageClip: ViewStyle = {overflow: 'hidden'};

/** Keeps screen readers out of a view for as long as it is hidden. */
export const outOfReach = (isHidden: boolean): object => ({'aria-hidden': isHidden});
