import {lostActionText, traceLostAction} from '@/core/request/lostAnswer';
import type {ClientResult} from './results';

/**
 * The true outcome of an action that must not be done twice, with words for the user. Where its answer was lost,
 * `look` reads again what the action changes. It gives what the answer would have held, false when nothing has
 * changed, and undefined when that went unanswered too.
 *
 *     const {success, error} = await settled(transferPoints(order), async () => (await readBalance())?.isChanged);
 */
export async function settled<Data>(
  request: Promise<ClientResult<Data>>,
  look: () => Promise<Data | false | undefined>,
): Promise<ClientResult<Data>> {
  const result = await request;
  if (!result.noAnswer) return result;
  let found: Data | false | undefined;
  const happened = await traceLostAction(async () => {
    found = await look();
    return found === undefined ? undefined : found !== false;
  });
  if (happened) return {success: true, data: found as Data};
  return {...result, error: lostActionText(happened, result.error)};
}
