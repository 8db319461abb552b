import {phaseAfterFailure, type LoadPhase} from '@/core/loadPhase';
import {pause} from '@/core/pause';
import {putBack} from '@/core/putBack';
import type {Retries} from '@/core/request/retries';
import {hasSameRows, keepIfSame} from '@/core/sameValue';
import {singleRun} from '@/core/singleRun';
import {untilUserRests} from '@/core/userMoves';
import type {MomentDetails} from '../freshness/freshness';
import {createChanges, type Change, type Changes} from './changes';
import {
  continueWith,
  joinPages,
  joinRows,
  sentCount,
  type Key,
  type ListPage,
  type PageAnswer,
  type Place,
} from './listPages';
import type {StoredList} from './storedList';

/** So many pages are asked for side by side. */
const MOST_AT_ONCE = 4;
/** A list that moves all the time is read again so often at most. */
const MOST_READINGS = 3;
/** Quiet readings of a whole list, one after another, cost a page in so long. */
const PAGE_PAUSE_MS = 400;
/** So long after they were compared, rows are as good as the server's for a start or a return to the app, */
export const GOOD_FOR_MS = 600_000;
/** and so long for whoever says something about all of them, such as that none has a tag. */
const KNOWN_FOR_MS = 60_000;

/** Who asks, and for which rows. An answer to another question than the present one is dropped. */
interface Question {
  userId: string;
  filter: string;
}

/** The list as its store shows it. A store keeps those members that it shows. */
export interface ListState<Row> {
  rows: Row[];
  phase: LoadPhase;
  /** How many the server has, as far as it says. */
  total?: number;
  /** There are rows behind these. */
  hasMore?: boolean;
  /** What has become of those behind, once they were asked for. */
  further?: 'coming' | 'lost';
  /** What is known of changes elsewhere. It is 'unread' while rows that were not compared for long are compared. */
  changesPhase?: LoadPhase;
}

export interface ListSource<Row> {
  /** Heads the log line of a load that broke off over an unreadable answer. */
  failure: string;
  /** Asks again for what went unanswered. */
  retries?: Pick<Retries, 'note'>;
  /** Nothing while nobody is signed in. */
  question(): Question | undefined;
  /** Asks for one page, from 1 on. */
  readPage(page: number, filter: string): Promise<PageAnswer<Row>>;
  keyOf(row: Row): Key;
  get(): ListState<Row>;
  set(state: ListState<Row>): void;

  /** The list is read as far as somebody looks, and not to its end. */
  isStepwise?: boolean;
  /** The rows of a former filter stay in sight until the new one is answered. */
  keepsFormer?: boolean;
  /** A row says less than the record that may be held, and is laid over that. */
  isLaidOver?: boolean;
  /** Stands before all rows and is not the server's. */
  head?: Row;
  /** For rows that others change, too: where they note it. */
  changes?: Changes<Row>;
  /** Keeps the rows on the device that answer the user's own filter. Not for a stepwise list, whose end they lack. */
  stored?: {list: StoredList<Row>; filter: string};

  setLoading?(isLoading: boolean): unknown;
  /** Whether somebody waits to hear of all rows. */
  isAwaited?(): boolean;
  /** Gets the held rows that the whole list no longer has. */
  onMissing?(rows: Row[]): void;
  /** Hears how each reading ended. */
  onEnd?(failure: PageAnswer<Row> | undefined): void;
}

export interface Wanted {
  /** The rows behind those held, and not the list from its top on. */
  isFurther?: boolean;
  /** All rows from now on, of a list that was read stepwise. */
  isWhole?: boolean;
  /**
   * Held rows may have changed anywhere in the list, and not only on its first page. They are compared unless that was
   * done no longer ago.
   */
  goodForMs?: number;
  /** The user was elsewhere until then, and may have changed any of them. */
  awayUntil?: number;
}

export interface ListReader<Row> {
  /**
   * Reads the list. One that is held is compared: as soon as the pages from the top on explain what is new, no further
   * one is waited for. What the app does by itself is `isQuiet` and shows no wait. The rows behind them are then
   * compared in the background, if somebody has asked or `goodForMs` says so.
   */
  load(isQuiet?: boolean, wanted?: Wanted): Promise<void>;
  /** Reads the page behind the held rows; tells whether that led any further. */
  readFurther(): Promise<boolean>;
  /** Changes the held rows. What a load that is under way brings later does not undo it. */
  change(change: Change<Row>): void;
  /** Takes a row away while it is being deleted, and puts it back into its place when `ask` gives false. */
  remove(key: Key, ask: () => Promise<boolean>): Promise<boolean>;
  /** Reads the list quietly at a moment of `freshness.ts`, unless it has been asked for since then. */
  refresh(moment?: MomentDetails): void;
  /** Looks at what is held, then reads on until the row has come. */
  find(isWanted: (row: Row) => boolean): Promise<Row | undefined>;
}

const SHOWN = ['rows', 'phase', 'total', 'hasMore', 'further', 'changesPhase'] as const;

const isSame = (one: Question | undefined, other: Question | undefined) =>
  one?.userId === other?.userId && one?.filter === other?.filter;

/**
 * Keeps one of the server's lists, which come in pages. Rows come and move up to its top, and go anywhere, also while
 * they are read. `joinPages` tells whether pages still fit together, and `place` holds what follows for the held rows:
 * while none can be missing between them, the first page and the server's count explain all others (`explainsAll`).
 * Otherwise they are read again.
 */
export function createListReader<Row>(source: ListSource<Row>): ListReader<Row> {
  const {keyOf, head, stored, changes = createChanges<Row>()} = source;
  let {isStepwise} = source;
  let question: Question | undefined;
  let run = () => Promise.resolve();
  let compareRest = run;
  let waiting = 0;
  /** What the next run is to read. */
  let due: Wanted & {isTop?: boolean} = {};
  let underWay: ReturnType<typeof changes.begin> | undefined;

  /** Of which question the held rows are. */
  let answered: Question | undefined;
  /** How those lie in the server's list. */
  let place: Place = {behind: 0};
  /** By so many rows each page leads further. */
  let step = 1;
  let total: number | undefined;
  let further: ListState<Row>['further'];
  /**
   * These moments decide what is read again.
   * - The last reading from the top on began at `startedAt`. A moment of `freshness.ts` from before asks for nothing.
   * - A reading that has told of all rows began at `comparedAt`, and at `doubtedAt` somebody wished to know whether they
   *   are still so. While that is the later one, the rows behind the first page are due to be compared.
   * - Only what was compared since `knownFrom` lets a screen say something about all of them.
   */
  let startedAt = 0;
  let comparedAt = 0;
  let doubtedAt = 0;
  let knownFrom = 0;
  /** The last reading failed. */
  let isLost = false;
  /** Deleted, or about to be. */
  const removed = new Set<string>();
  let removals = 0;
  const watchers = new Set<() => void>();
  /** What the store was given last, of which it may keep only a part. */
  let given: Partial<ListState<Row>> = {};

  const look = (): ListState<Row> => ({...given, ...source.get()});
  const give = (state: ListState<Row>) => source.set((given = state));
  const held = () => {
    const {rows} = source.get();
    return head ? rows.filter(row => keyOf(row) !== keyOf(head)) : rows;
  };
  const join = (...parts: (readonly Row[])[]) => joinRows(parts, keyOf);
  const byKey = (rows: readonly Row[]) => new Map(rows.map(row => [keyOf(row), row]));

  /** The very object that is held, when it says the same. */
  function renew(row: Row, known: Row | undefined): Row {
    return known ? keepIfSame(source.isLaidOver ? {...known, ...row} : row, known) : row;
  }

  function store(): void {
    if (!stored || answered?.filter !== stored.filter) return;
    stored.list.save(answered.userId, {rows: held(), unseen: place.unseen, comparedAt});
  }

  /** Shows what the device holds, which then has only to be compared. */
  async function restore(asked: Question, isWanted: () => boolean): Promise<void> {
    if (!stored || asked.filter !== stored.filter || answered?.userId === asked.userId) return;
    const found = await stored.list.read(asked.userId);
    if (!found?.rows.length || !isWanted() || held().length > 0) return;
    answered = asked;
    place = {unseen: found.unseen, behind: 0};
    ({comparedAt = 0} = found);
    if (Date.now() - comparedAt > GOOD_FOR_MS) doubt();
    show(found.rows);
  }

  function doubt(awayUntil = 0): void {
    doubtedAt = Date.now();
    knownFrom = Math.max(knownFrom, awayUntil, doubtedAt - KNOWN_FOR_MS);
  }

  function show(rows: readonly Row[], phase = source.get().phase): void {
    const before = look();
    let next = head ? [head, ...rows] : [...rows];
    if (removed.size > 0) next = next.filter(row => !removed.has(String(keyOf(row))));
    next = underWay?.replay(next) ?? next;
    // Rows that only got further ones need no second look, however many they are.
    if (!before.rows.every((row, at) => row === next[at])) {
      const known = byKey(before.rows);
      next = next.map(row => renew(row, known.get(keyOf(row))));
    }
    const state: ListState<Row> = {
      rows: hasSameRows(next, before.rows) ? before.rows : next,
      phase,
      total,
      hasMore: place.behind > 0,
      further,
      changesPhase: comparedAt >= knownFrom ? 'read' : isLost ? 'failed' : 'unread',
    };
    if (SHOWN.some(name => !Object.is(state[name], before[name]))) give(state);
    for (const watch of watchers) watch();
  }

  /** Asks for pages side by side. Gives those before the first that did not come, and what became of that one. */
  async function readPages(from: number, count: number, {filter}: Question) {
    const numbers = Array.from({length: count}, (_, at) => from + at);
    const answers = await Promise.all(numbers.map(number => source.readPage(number, filter)));
    const lost = answers.find(({data}) => !data);
    const came = lost ? answers.slice(0, answers.indexOf(lost)) : answers;
    return {pages: came.map(({data}) => data!), lost};
  }

  /**
   * Whether the list has grown by just as many rows as are new at its top, so that none has gone. Where the server
   * counts nothing, the place of the last held row tells as much.
   */
  async function explainsAll(top: readonly Row[], rows: readonly Row[], former: Place, asked: Question) {
    if (former.unseen === undefined) return false;
    const reach = rows.length + former.unseen;
    if (total !== undefined) {
      const others = total - reach - former.behind;
      // It still counts what is only about to be deleted.
      return others >= 0 && others <= removals;
    }
    const page = Math.max(1, Math.ceil((reach - 1) / step));
    const items = page === 1 ? top : (await readPages(page, 1, asked)).pages[0]?.items;
    const last = items?.[reach - 1 - (page - 1) * step];
    return last !== undefined && keyOf(last) === keyOf(rows.at(-1)!);
  }

  /** Reads on from the first page until the rows held before explain the rest. Nothing when nobody waits any more. */
  async function readDown(
    first: Awaited<ReturnType<typeof readPages>>,
    asked: Question,
    isWanted: () => boolean,
    before: Row[],
  ) {
    const former = place;
    const pages: ListPage<Row>[] = [];
    let mayFit = isStepwise || former.behind === 0;
    let count = 0;
    let shown = 0;
    for (let found = first; ;) {
      pages.push(...found.pages);
      if (found.lost) return {rows: join(...pages.map(({items}) => items)), lost: found.lost};
      answered = asked;
      ({total} = pages.at(-1)!);
      if (pages.length === 1) step = Math.max(1, sentCount(pages) - (total === undefined ? 1 : 0));
      const read = joinPages(pages, keyOf, sentCount(pages));
      const {rows} = read;
      // A server that gives the same rows again and again has no others.
      if (rows.length === count && found.pages.some(({items}) => items.length > 0)) read.place = {behind: 0};
      count = rows.length;
      // Until the end these rows are shown together with those held before.
      place = {behind: read.place.behind};

      const mayContinue = mayFit && place.behind > 0 && read.meanwhile === 'steady';
      const continued = mayContinue ? continueWith(rows, before, keyOf) : undefined;
      if (continued && (await explainsAll(rows, continued, former, asked)))
        return {rows: continued, meanwhile: 'steady', place: former, isContinued: true};
      // What has cost a request is asked once.
      mayFit &&= total !== undefined;
      if (!isWanted()) return undefined;
      if (place.behind === 0 || (isStepwise && rows.length > before.length)) return read;
      const goal = isStepwise ? before.length + 1 : (total ?? Infinity);
      const left = Math.ceil((goal - sentCount(pages)) / step);
      const next = readPages(pages.length + 1, Math.max(1, Math.min(MOST_AT_ONCE, left)), asked);
      // While they are on their way. Each step shows twice as many rows as the one before, so that the work does not
      // grow with the square.
      if (rows.length >= shown * 2) {
        shown = rows.length;
        show(join(rows, before));
      }
      found = await next;
      if (!isWanted()) return undefined;
    }
  }

  /** Reads from the top on. Gives what went wrong. */
  async function readTop(asked: Question, isWanted: () => boolean) {
    const isFormer = answered !== undefined && !isSame(answered, asked);
    if (isFormer) place = {behind: 0};
    // Rows of the same user that answer another question would be taken for the answer to this one.
    if (isFormer && answered?.userId === asked.userId) show(source.keepsFormer ? held() : [], 'unread');
    let [first] = await Promise.all([readPages(1, 1, asked), restore(asked, isWanted)]);
    const atStart = isFormer && source.keepsFormer ? [] : held();
    let before = atStart;
    let {behind} = place;
    for (let reading = 1; isWanted(); reading += 1) {
      const read = await readDown(first, asked, isWanted, before);
      if (!read) return undefined;
      if ('lost' in read) {
        // What came of it tells nothing new of the end. Whoever stands there would ask again at once, and without end.
        if (before.length > 0) place = {...place, behind: Math.min(behind, place.behind)};
        show(join(read.rows, before), phaseAfterFailure(source.get().phase));
        store();
        return read.lost;
      }
      ({place} = read);
      if (read.meanwhile === 'steady' || reading === MOST_READINGS) {
        if (!('isContinued' in read) && place.behind === 0) comparedAt = startedAt;
        const keys = new Set(read.rows.map(keyOf));
        if (read.meanwhile === 'steady' && place.behind === 0)
          source.onMissing?.(atStart.filter(row => !keys.has(keyOf(row))));
        show(read.rows, 'read');
        store();
        return undefined;
      }
      // What has moved up or is new stands on the first page now.
      before = read.rows;
      ({behind} = place);
      first = await readPages(1, 1, asked);
    }
    return undefined;
  }

  /** Reads the page behind the held rows. Gives what went wrong. */
  async function readBehind(asked: Question, isWanted: () => boolean) {
    const before = held();
    const {unseen, behind} = place;
    const reach = before.length + (unseen ?? 0);
    const next = Math.floor((reach - (total === undefined ? 1 : 0)) / step) + 1;
    const {pages, lost} = await readPages(next, 1, asked);
    if (lost || !isWanted()) return lost;
    const start = (next - 1) * step;
    const former = {items: before, sent: reach, total: total === undefined ? undefined : reach + behind};
    const read = joinPages([former, ...pages], keyOf, start + sentCount(pages), reach - start);
    ({total} = pages[0]!);
    place = unseen === undefined ? {behind: read.place.behind} : read.place;
    // In one step with its rows: a list whose end is still in sight asks for the next page upon that.
    further = undefined;
    show(read.rows);
    if (unseen === undefined || read.meanwhile !== 'steady') void load(true);
    return undefined;
  }

  /** Takes over what has changed in the rows of some pages. Tells whether they lie as they are held. */
  async function comparePages(from: number, count: number, asked: Question, isDue: () => boolean) {
    const own = changes.begin();
    try {
      let {pages, lost} = await readPages(from, count, asked);
      // A server that fails once has refused nothing yet.
      if (lost?.noAnswer && isDue()) ({pages, lost} = await readPages(from, count, asked));
      if (!isDue()) return undefined;
      if (lost) {
        isLost = true;
        show(held());
        source.retries?.note(source, lost.noAnswer, () => load(true));
        return undefined;
      }
      const fresh = byKey(own.replay(pages.flatMap(({items}) => items)));
      change(rows => rows.map(row => renew(fresh.get(keyOf(row)) ?? row, row)), own);
      const places = new Map(held().map((row, at) => [keyOf(row), at]));
      const there = [...fresh.keys()].filter(key => !removed.has(String(key))).map(key => places.get(key));
      // They may reach beyond the rows that were read so far.
      const end = place.behind > 0 ? places.size : Infinity;
      const isInPlace = there.every((at, nth) => at === there[0]! + nth || there[0]! + nth >= end);
      return {isCounted: pages.every(page => page.total === total), isInPlace};
    } finally {
      own.end();
    }
  }

  /**
   * Reads the rows behind the first page once more: side by side for whoever waits, and otherwise a page at a time,
   * while the user rests. One that was changed elsewhere in their midst moves none, so the first page tells nothing of it.
   */
  async function compareOnce(asked: Question, isWanted: () => boolean): Promise<void> {
    // Of a list that nobody counts, each page begins with the last row of the one before.
    const reach = () => held().length + (place.unseen ?? 0) - (total === undefined ? 1 : 0);
    const isDue = () => isWanted() && !isLost && doubtedAt > comparedAt;
    if (!isDue()) return;
    if (comparedAt >= knownFrom)
      await pause(Math.max(0, comparedAt + Math.ceil(reach() / step) * PAGE_PAUSE_MS - Date.now()));
    const since = Date.now();
    let corrections = 0;
    for (let page = 2, left; (left = Math.ceil(reach() / step) - page + 1) > 0;) {
      const isAwaited = comparedAt < knownFrom && source.isAwaited?.() === true;
      if (!isAwaited) await untilUserRests();
      const count = isAwaited ? Math.min(MOST_AT_ONCE, left) : 1;
      const found = isDue() && (await comparePages(page, count, asked, isDue));
      if (!found) return;
      page += count;
      if (found.isCounted && found.isInPlace) continue;
      // Rows have come, gone or moved. What the first page doesn't explain is read again as a whole.
      if (found.isCounted) place = {behind: place.behind};
      if (corrections === MOST_READINGS) continue;
      corrections += 1;
      await load(true);
      // One may have moved to the page before.
      page = Math.max(2, page - count - 1);
    }
    if (!isDue()) return;
    comparedAt = since;
    show(held());
    store();
  }

  async function runOnce(asked: Question, isWanted: () => boolean): Promise<void> {
    const {isFurther, isTop} = due;
    const readsBehind = isFurther && isSame(answered, asked) && place.behind > 0;
    due = {};
    const own = changes.begin();
    underWay = own;
    let failure: PageAnswer<Row> | undefined;
    try {
      if (isTop || !readsBehind) {
        startedAt = Date.now();
        failure = await readTop(asked, isWanted);
      }
      if (readsBehind && !failure && isWanted()) failure = await readBehind(asked, isWanted);
    } catch (error) {
      console.error(source.failure, error);
      failure = {};
      if (isWanted()) show(held(), phaseAfterFailure(source.get().phase));
    }
    own.end();
    if (underWay === own) underWay = undefined;
    if (!isWanted()) return;
    isLost = failure !== undefined;
    if (isFurther) further = failure && 'lost';
    show(held());
    if (doubtedAt > comparedAt && !isLost) void compareRest();
    source.onEnd?.(failure);
    source.retries?.note(source, failure?.noAnswer, () => (isFurther ? readFurther() : load(true)));
  }

  async function load(isQuiet = false, wanted: Wanted = {}): Promise<void> {
    const {isFurther, isWhole, awayUntil = 0, goodForMs = isQuiet || isStepwise ? Infinity : 0} = wanted;
    // Also for whoever has looked before it was known who he is.
    if (isWhole) isStepwise = false;
    const now = source.question();
    if (!now) return;
    if (!question || !isSame(question, now)) {
      question = now;
      due = {};
      further = undefined;
      const isWanted = () => question === now && isSame(source.question(), now);
      run = singleRun(async () => {
        if (isWanted()) await runOnce(now, isWanted);
        // Whoever signed out meanwhile, and comes back, asks for further rows anew.
        if (question === now && !isWanted()) further = undefined;
      });
      compareRest = singleRun(() =>
        compareOnce(now, isWanted).catch(error => console.error(source.failure, error)),
      );
      if (waiting > 0) source.setLoading?.(false);
      waiting = 0;
    }
    due = {isTop: due.isTop || !isFurther, isFurther: due.isFurther || isFurther};
    const isHeld = isSame(answered, now) && source.get().phase === 'read';
    const isDoubtful = isHeld && (comparedAt < awayUntil || Date.now() - comparedAt >= goodForMs);
    if (isDoubtful) {
      doubt(awayUntil);
      isLost = false;
    }
    if (isFurther) further = 'coming';
    if (isDoubtful || isFurther) show(held());
    if (isQuiet) return run();
    const asked = question;
    waiting += 1;
    source.setLoading?.(true);
    await run();
    // Nobody waits any more for the answer to a former question.
    if (question !== asked) return;
    waiting -= 1;
    if (waiting === 0) source.setLoading?.(false);
  }

  async function readFurther(): Promise<boolean> {
    if (further === 'coming') return true;
    const {length} = held();
    await load(true, {isFurther: true});
    return further !== 'lost' && (place.behind === 0 || held().length > length);
  }

  function change(apply: Change<Row>, learntBy?: ReturnType<typeof changes.begin>): void {
    changes.note(apply, learntBy);
    const state = look();
    const rows = apply(state.rows);
    if (hasSameRows(rows, state.rows)) return;
    give({...state, rows});
    store();
  }

  return {
    load,
    readFurther,
    change: apply => change(apply),

    async remove(id, ask) {
      const key = String(id);
      const asker = source.question()?.userId;
      const before = source.get().rows;
      removed.add(key);
      removals += 1;
      change(rows => rows.filter(row => String(keyOf(row)) !== key));
      const isGone = await ask();
      removals -= 1;
      if (isGone) return true;
      removed.delete(key);
      if (asker !== source.question()?.userId) return false;
      change(rows => putBack(rows, before, [key], keyOf));
      // It may have been deleted all the same, and only the answer lost.
      source.retries?.note(source, true, () => load(true));
      return false;
    },

    refresh({at = Date.now()} = {}) {
      if (startedAt < at) void load(true, {goodForMs: GOOD_FOR_MS});
    },

    find(isWanted) {
      const seek = () => source.get().rows.find(isWanted);
      const atHand = seek();
      if (atHand) return Promise.resolve(atHand);
      return new Promise(resolve => {
        const look = () => {
          const row = seek();
          if (row) resolve(row);
        };
        watchers.add(look);
        void load(true).finally(() => {
          watchers.delete(look);
          resolve(seek());
        });
      });
    },
  };
}
