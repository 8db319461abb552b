import {useResponsive, type ScreenInfo} from './responsive';

export const isCompactScreen = ({isMobile, isMobileWeb}: ScreenInfo): boolean => isMobile || isMobileWeb;

/** Too low, as after zooming in or held sideways, for what else stands one above the other. */
export const isLowWindow = ({height}: ScreenInfo): boolean => height < 600;

/** Whether there is room for one screen at a time only: on a phone and in a narrow window. */
export const useIsCompact = (): boolean => useResponsive(isCompactScreen);
