import {browserStorage} from '@/core/storage/adapters/storedText';
import {readPageQuery, removePageQuery} from '@/device/browsing/pageQuery';

export const CODE_LENGTH = 6;
export const CODE_QUERY_KEY = 'sId';

const STORED_AS = 'invitationCode';
const store = () => browserStorage('localStorage');

/**
 * The code of the invitation link that has led here, perhaps days ago. The browser keeps it until it is done with: a
 * friend who looks at the app first, or comes back tomorrow, no longer has it in his address. It belongs to whoever
 * signs in first, who may have to bind a number yet, and not to a colleague on the same browser.
 */
export function readLinkedCode(userId = ''): string {
  const linked = readPageQuery(CODE_QUERY_KEY);
  try {
    const [kept = '', owner] = (store()?.getItem(STORED_AS) ?? '').split(' ');
    const code = linked || (!owner || owner === userId ? kept : '');
    if (code.length === CODE_LENGTH) store()?.setItem(STORED_AS, `${code} ${userId}`.trim());
    return code;
  } catch {
    // A browser that stores nothing still has the address.
    return linked;
  }
}

export function forgetLinkedCode(): void {
  removePageQuery(CODE_QUERY_KEY);
  store()?.removeItem(STORED_AS);
}
