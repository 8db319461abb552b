import {getSharingGroups, type SharingGroup} from '@/api/sharing';
import {serverNow} from '@/core/serverClock';
import {parseServerTime} from '@/core/time';

export const LINKS_PER_PAGE = 20;
/** So old is a link at most that has just been made, with what the clocks may differ. */
const JUST_MADE_MS = 120_000;

/** Looks for a link of which only the answer was lost; false when there is none. */
export async function findNewLink(
  {name, chat_id}: {name: string; chat_id: number},
  held: readonly SharingGroup[],
  accessToken: string,
): Promise<{group: SharingGroup} | false | undefined> {
  const {data} = await getSharingGroups(1, LINKS_PER_PAGE, {accessToken});
  const group = data?.data.find(
    link =>
      link.name === name &&
      link.meta.chat_id === chat_id &&
      serverNow() - parseServerTime(link.created_at).getTime() < JUST_MADE_MS &&
      !held.some(({id}) => id === link.id),
  );
  return group ? {group} : data && false;
}
