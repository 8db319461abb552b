import {useResponsive} from './responsive';

/** Whether there is room for one screen at a time only: on a phone and in a narrow window. */
export function useIsCompact(): boolean {
  return useResponsive(screen => screen.isMobile || screen.isMobileWeb);
}
