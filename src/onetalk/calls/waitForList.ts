import {renewFailedPage} from '../registry';
import {OneTalkError, PAGE_GONE} from './OneTalkError';
import type {PendingCalls} from './pendingCalls';

/** A page that shows nothing for so long is broken. Should its list come all the same, it tells by itself. */
const LONGEST_WAIT_MS = 60_000;

/** Ends when the page has its list, however late that comes. Fails where none can come. */
export async function waitForList(calls: PendingCalls): Promise<void> {
  const isDecided = () => calls.isOver || calls.list !== 'awaited';
  if (!isDecided()) {
    await new Promise<void>(resolve => {
      const end = () => {
        clearTimeout(timer);
        calls.listWaits.delete(look);
        resolve();
      };
      const look = () => isDecided() && end();
      const timer = setTimeout(end, LONGEST_WAIT_MS);
      calls.listWaits.add(look);
      renewFailedPage();
    });
  }
  if (calls.isOver) throw new OneTalkError('The page has gone', PAGE_GONE);
  if (calls.list === 'signedOut') throw new OneTalkError('Nobody is signed in to the page', 'SIGNED_OUT');
  if (calls.list === 'awaited') throw new OneTalkError('The list did not come', 'TIMEOUT');
}
