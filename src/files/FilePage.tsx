import {useIsCompact} from '@/ui/useIsCompact';
import {MobileFilePage} from './MobileFilePage';
import {WideFilePage} from './WideFilePage';

/** The files in a browser. */
export function FilePage() {
  return useIsCompact() ? <MobileFilePage /> : <WideFilePage />;
}
