import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {MobileFilePage} from './MobileFilePage';
import {WideFilePage} from './WideFilePage';

/** The files in a browser. */
export function FilePage() {
  return useIsPageCompact() ? <MobileFilePage /> : <WideFilePage />;
}
