import {useResponsive, type ScreenInfo} from './responsive';

export const isCompactScreen = ({isMobile, isMobileWeb}: ScreenInfo): boolean => isMobile || isMobileWeb;

/** Whether there is room for one screen at a time only: on a phone and in a narrow window. */
export const useIsCompact = (): boolean => useResponsive(isCompactScreen);
