import {pause} from '../pause';
import {NETWORK_ERROR_TEXT} from './failureText';

/** The pauses before each look. The request may still be at work when its line breaks. */
const LOOKS_AFTER_MS = [500, 2000, 4000];

/** What the user reads of an action that `traceLostAction` did not find done. A server in trouble may have said why. */
export function lostActionText(happened: false | undefined, error?: string): string {
  if (happened === undefined) return '网络中断，暂不确定是否成功，请核对后再操作';
  return error && error !== NETWORK_ERROR_TEXT ? error : '网络中断，操作未生效，请重试';
}

/**
 * Finds out what became of an action whose answer was lost, for those that must not be done twice. `look` reads
 * again what the action changes and says whether it has: true, false, or undefined when that went unanswered too.
 * Offer to repeat only after false. Where nothing can be read, `lostActionText(undefined)` has the words, and a
 * repetition is to be confirmed.
 */
export async function traceLostAction(
  look: () => Promise<boolean | undefined>,
): Promise<boolean | undefined> {
  let happened: boolean | undefined;
  for (const ms of LOOKS_AFTER_MS) {
    await pause(ms);
    happened = await look();
    if (happened) return true;
  }
  return happened;
}
