import type {PointsFlow, PointsFlowPage} from '@/api/credits';
import type {ClientResult} from '@/api/results';

export const LEDGER_PAGE_SIZE = 100;

/** Stands in the list until the first load has ended. */
const BLANK_ENTRY: PointsFlow = {
  flow_no: '',
  title: '',
  created_at: '',
  total_points: 0,
  points_details: [],
};

export const UNREAD_LEDGER: PointsFlow[] = [BLANK_ENTRY];

/** Nothing for an entry that has neither of its two numbers. */
export const keyOfFlow = (entry: PointsFlow | undefined) => entry?.flow_no || entry?.id;

/** Continues freshly read entries with those held behind them, if the two make up the whole ledger. */
function joinHeld(fresh: PointsFlow[], held: PointsFlow[], total: number): PointsFlow[] | null {
  const last = keyOfFlow(fresh.at(-1));
  const position = last ? held.findIndex(entry => keyOfFlow(entry) === last) : -1;
  if (position < 0) return null;
  const joined = [...fresh, ...held.slice(position + 1)];
  return joined.length === total ? joined : null;
}

/**
 * Reads the whole ledger, the newest entry first. Entries never change and new ones come on top,
 * so a reload reads no further than to the first page that ends in what is held.
 * A failure ends the reading; held entries then stay.
 */
export async function readLedger(
  readPage: (page: number) => Promise<ClientResult<PointsFlowPage>>,
  current: PointsFlow[],
): Promise<ClientResult<PointsFlow[]>> {
  const held = current === UNREAD_LEDGER ? [] : current;
  const entries: PointsFlow[] = [];
  for (let page = 1; ; page++) {
    const {success, data, noAnswer} = await readPage(page);
    if (!success || !data)
      return {success: false, data: held.length > 0 ? undefined : entries, ...(noAnswer && {noAnswer})};
    for (const entry of data.items) entries.push(entry);
    if (data.items.length !== LEDGER_PAGE_SIZE || entries.length >= data.total) {
      return {success: true, data: entries};
    }
    const joined = joinHeld(entries, held, data.total);
    if (joined) return {success: true, data: joined};
  }
}
