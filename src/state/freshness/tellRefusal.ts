import type {ClientResult} from '@/api/results';
import {goneText, refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {tellMoment} from './freshness';

/**
 * Tells of something that the server no longer gives. What is not the user's own may have gone with its owner, who has
 * left the team, or with the right to see it: that is read again, and tells itself.
 */
export function tellGone(thing: string, isOwn = false): void {
  showToast(goneText(thing, isOwn), 'warning');
  if (isOwn) return;
  tellMoment('teamRefused');
  tellMoment('teamChangeRefused');
}

/** Tells why something was refused that an administrator may also do with what a colleague has. */
export function tellRefusal({error, isMissing}: ClientResult, thing: string, otherwise: string): void {
  if (isMissing) tellGone(thing);
  else showToast(refusalText(error, otherwise), 'error');
}
