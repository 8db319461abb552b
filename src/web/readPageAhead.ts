import {getLatestDocumentationByKey, type DocumentationKey} from '@/api/documentation';
import {readAhead} from '@/api/send';
import {getSharingByHash, getSharingFileByKey} from '@/api/sharing';
import {NAVIGATION_ROUTES} from '@/core/constants';
import {readPageQuery} from '@/device/browsing/pageQuery';

const document = (key: DocumentationKey) => () => {
  // Its page hears of the failure, and tells it.
  getLatestDocumentationByKey(key).catch(() => undefined);
};

const named = (name: string, read: (value: string) => unknown) => () => {
  const value = readPageQuery(name);
  if (value) void read(value);
};

/** What the public pages read first. */
const READS: Readonly<Record<string, () => void>> = {
  [NAVIGATION_ROUTES.SHARING]: named('sharing_hash', getSharingByHash),
  [NAVIGATION_ROUTES.SHARING_FILE]: named('sharing_file_key', getSharingFileByKey),
  [NAVIGATION_ROUTES.PRIVACY]: document('PRIVACY'),
  [NAVIGATION_ROUTES.TERMS]: document('TERMS'),
  [NAVIGATION_ROUTES.ALGO]: document('ALGO'),
  [NAVIGATION_ROUTES.PAID_AGGREMENT]: document('PAID_AGGREMENT'),
  [NAVIGATION_ROUTES.COMPLAINT_GUIDELINES]: document('COMPLAINT_GUIDELINES'),
};

/** Asks for what the page at this path shows, beside the page's own script. */
export function readPageAhead(path: string): void {
  const read = READS[path];
  if (read) readAhead(read);
}
