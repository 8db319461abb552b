import {browserStorage} from '@/core/storage/adapters/storedText';
import {readPageQuery, removePageQuery} from '@/device/browsing/pageQuery';

export const CODE_LENGTH = 6;
export const CODE_QUERY_KEY = 'sId';

const STORED_AS = 'invitationCode';
const store = () => browserStorage('localStorage');

/**
 * The code of the invitation link that has led here, perhaps days ago. The browser keeps it until somebody has signed in:
 * a friend who looks at the app first, or comes back tomorrow, no longer has it in his address.
 */
export function readLinkedCode(): string {
  const code = readPageQuery(CODE_QUERY_KEY);
  try {
    if (code.length === CODE_LENGTH) store()?.setItem(STORED_AS, code);
    return code || (store()?.getItem(STORED_AS) ?? '');
  } catch {
    // A browser that stores nothing still has the address.
    return code;
  }
}

export function forgetLinkedCode(): void {
  removePageQuery(CODE_QUERY_KEY);
  store()?.removeItem(STORED_AS);
}
