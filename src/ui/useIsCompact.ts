import {useResponsive} from '@/ui/responsive';

/** Whether there is room for one screen at a time only: on a phone and in a narrow window. */
export function useIsCompact(): boolean {
  const {isMobile, isMobileWeb} = useResponsive();
  return isMobile || isMobileWeb;
}
