import type {ViewStyle} from 'react-native';

/** For the layer around a page that works out of sight. A web view keeps its scrolling to itself. */
export const hiddenPageClip: ViewStyle = {overflow: 'hidden'};

/** The properties that keep the keyboard and screen readers out of that layer while it is hidden. */
export const useOutOfReach = (isHidden: boolean): object => ({'aria-hidden': isHidden});
