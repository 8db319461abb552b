import {ms} from '../tokens';
import {useInsets} from '../useInsets';

const TABS_HEIGHT = ms(64);
const LEAST_PADDING = ms(20);

/** The tab bar lies over the end of the lists, and grows where the system's navigation needs more than its padding. */
export function useTabBarRoom(): {height: number; paddingBottom: number} {
  const paddingBottom = Math.max(LEAST_PADDING, useInsets().bottom);
  return {height: TABS_HEIGHT + paddingBottom, paddingBottom};
}
