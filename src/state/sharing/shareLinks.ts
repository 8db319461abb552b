import {getSharingGroups, type SharingGroup} from '@/api/sharing';
import {serverNow} from '@/core/serverClock';
import {parseServerTime} from '@/core/time';

const PAGE_SIZE = 20;
/** So old is a link at most that has just been made, with what the clocks may differ. */
const JUST_MADE_MS = 120_000;

interface LinksReading {
  /** All links as they were read last; undefined when they never were. */
  held: readonly SharingGroup[] | undefined;
  /** Shows the pages of a first reading as they come. */
  show(links: SharingGroup[]): void;
}

/** Reads the links of the user, as far as they are not held; none at all when a page cannot be read. */
export async function readShareLinks(
  accessToken: string,
  {held, show}: LinksReading,
): Promise<{links?: SharingGroup[]; noAnswer?: boolean}> {
  // By id: a link made during the reading moves the last one of each page to the next.
  const links = new Map<number, SharingGroup>();
  for (let page = 1, read = 0; ; page += 1) {
    const {success, data, noAnswer} = await getSharingGroups(page, PAGE_SIZE, {accessToken});
    if (!success || !data) return {noAnswer};
    for (const link of data.data) links.set(link.id, link);
    read += data.data.length;
    // An empty page ends the reading too, whatever the total says.
    if (data.data.length === 0 || read >= data.total) return {links: [...links.values()]};
    if (held) {
      // The newest come first. When they and the held ones are as many as there are, nothing else has changed.
      const all = [...links.values(), ...held.filter(({id}) => !links.has(id))];
      if (all.length === data.total) return {links: all};
    } else show([...links.values()]);
  }
}

/** Looks for a link of which only the answer was lost; false when there is none. */
export async function findNewLink(
  {name, chat_id}: {name: string; chat_id: number},
  held: readonly SharingGroup[],
  accessToken: string,
): Promise<{group: SharingGroup} | false | undefined> {
  const {data} = await getSharingGroups(1, PAGE_SIZE, {accessToken});
  const group = data?.data.find(
    link =>
      link.name === name &&
      link.meta.chat_id === chat_id &&
      serverNow() - parseServerTime(link.created_at).getTime() < JUST_MADE_MS &&
      !held.some(({id}) => id === link.id),
  );
  return group ? {group} : data && false;
}
