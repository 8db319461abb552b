import {phaseAfterFailure, type LoadPhase} from '@/core/loadPhase';
import {putBack} from '@/core/putBack';
import type {Retries} from '@/core/request/retries';
import type {AuthData} from '@/core/session/types';
import {hasSameRows, keepIfSame} from '@/core/sameValue';
import {singleRun} from '@/core/singleRun';
import {joinPages, readPage, readRest, type Failure, type PageSource} from './listPages';
import type {StoredList} from './storedList';

/** A list that moves all the time is read again so often at most. */
const MOST_READINGS = 3;

/** Who asks, and for which rows. An answer to another question than the present one is dropped. */
interface Question {
  session: AuthData | null;
  filter: string;
}

/** The list as its store shows it. */
interface ShownList<Row> {
  rows: Row[];
  phase: LoadPhase;
}

interface ListSource<Row> extends PageSource<Row> {
  /** Heads the log line of a load that broke off over an unreadable answer. */
  failure: string;
  /** Asks again for a list that went unanswered. */
  retries: Retries;
  question(): Question;
  get(): ShownList<Row>;
  set(changes: Partial<ShownList<Row>>): void;
  setLoading?(isLoading: boolean): void;
  /** Gets the held rows that a reading of the whole list no longer has. */
  onMissing?(rows: Row[]): void;
  /** Stands before all rows and is not the server's. Its id is not above 0. */
  head?(): Row;
  /** Keeps the rows on the device that answer the user's own filter. */
  stored?: {list: StoredList<Row>; filter: string};
}

type Change<Row> = (rows: Row[]) => Row[];

interface ListLoader<Row> {
  /**
   * Reads the list. One that is held is compared: when its first page agrees, or explains what is new, no further
   * one is asked for. What the app does by itself is `isQuiet` and shows no wait.
   */
  load(isQuiet?: boolean): Promise<void>;
  /** Changes the held rows. What a load that is under way brings later does not undo it. */
  change(change: Change<Row>): void;
  /** Takes a row away while it is being deleted, and puts it back into its place when `ask` gives false. */
  remove(id: number | string, ask: () => Promise<boolean>): Promise<boolean>;
  /** Reads the list quietly, unless it has been asked for since then. */
  refresh(since?: number): void;
  /** Looks at what is held, then reads on until the row has come. */
  find(isWanted: (row: Row) => boolean): Promise<Row | undefined>;
}

const isSameUser = (one: Question | undefined, other: Question) =>
  one?.session?.userId === other.session?.userId;

const isSameQuestion = (one: Question, other: Question) =>
  one.session?.accessToken === other.session?.accessToken && one.filter === other.filter;

/** Continues a freshly read first page with what is held behind its last row. */
function continueWith<Row extends {id: number}>(first: readonly Row[], held: readonly Row[]): Row[] | null {
  const last = first.at(-1);
  const end = held.findIndex(({id}) => id === last?.id);
  return end < 0 ? null : joinPages([first, held.slice(end + 1)]);
}

/** Keeps one of the server's long lists, which comes in pages. */
export function createListLoader<Row extends {id: number}>(source: ListSource<Row>): ListLoader<Row> {
  let question: Question | undefined;
  let run = () => Promise.resolve();
  let waiting = 0;
  let startedAt = 0;

  /** Of which question the held rows are, and whether they are all. */
  let answered: Question | undefined;
  let isWhole = false;
  /** What the server counts and does not send in a readable form. */
  let unseen = 0;
  /** Made since the present load began. */
  let changes: Change<Row>[] = [];
  /** Deleted, or about to be. */
  const removed = new Set<string>();
  let removals = 0;
  const watchers = new Set<() => void>();

  const held = () => source.get().rows.filter(({id}) => id > 0);

  function store(): void {
    const {stored} = source;
    const userId = answered?.session?.userId;
    if (stored && userId && answered?.filter === stored.filter)
      stored.list.save(userId, {rows: held(), isWhole, unseen});
  }

  /** Shows what the device holds, which then has only to be compared. */
  async function restore(asked: Question, isWanted: () => boolean): Promise<void> {
    const {stored} = source;
    if (!stored || !asked.session || asked.filter !== stored.filter || isSameUser(answered, asked)) return;
    const found = await stored.list.read(asked.session.userId);
    if (!found?.rows.length || !isWanted() || held().length > 0) return;
    answered = asked;
    ({isWhole, unseen} = found);
    show(found.rows);
  }

  function show(rows: readonly Row[], phase = source.get().phase): void {
    const before = source.get();
    const known = new Map(before.rows.map(row => [row.id, row]));
    const all = [...(source.head ? [source.head()] : []), ...rows]
      .filter(({id}) => !removed.has(String(id)))
      .map(row => keepIfSame(row, known.get(row.id) ?? row));
    const next = changes.reduce((list, change) => change(list), all);
    const isSame = hasSameRows(next, before.rows);
    if (!isSame || phase !== before.phase) source.set({...(!isSame && {rows: next}), phase});
    for (const look of watchers) look();
  }

  async function readList(asked: Question): Promise<Failure | undefined> {
    // The rest of a list that nobody wants any more is not asked for: it would go out in the next user's name.
    const isWanted = () => question === asked && isSameQuestion(source.question(), asked);
    const {filter} = asked;
    const isAnswered = isSameUser(answered, asked) && answered?.filter === filter;
    changes = [];
    startedAt = Date.now();
    if (!isAnswered) isWhole = false;
    // Rows of the same user that answer another question would be taken for the answer to this one.
    if (!isAnswered && isSameUser(answered, asked)) show([], 'unread');

    let [first] = await Promise.all([readPage(source, 1, filter), restore(asked, isWanted)]);
    for (let reading = 1; ; reading += 1) {
      if (!isWanted()) return undefined;
      if ('noAnswer' in first) {
        show(held(), phaseAfterFailure(source.get().phase));
        return first;
      }
      answered = asked;
      const {total = 0} = first;
      const continued = isWhole && first.pages > 1 ? continueWith(first.rows, held()) : null;
      // The server still counts what is only about to be deleted.
      const surplus = continued && total - unseen - continued.length;
      if (continued && surplus !== null && surplus >= 0 && surplus <= removals) {
        show(continued, 'read');
        store();
        return undefined;
      }

      isWhole = false;
      const before = held();
      if (first.pages > 1) show(joinPages([first.rows, before]));
      const rest = await readRest(source, first, filter, isWanted, pages =>
        show(joinPages([...pages, before])),
      );
      if (!isWanted()) return undefined;
      if (rest.failure) {
        show(joinPages([...rest.pages, before]), phaseAfterFailure(source.get().phase));
        store();
        return rest.failure;
      }
      let {pages} = rest;
      if (rest.hasMoved && reading < MOST_READINGS) {
        // What moved up stands on the first page now.
        first = await readPage(source, 1, filter);
        if ('noAnswer' in first) continue;
        pages = [first.rows, ...pages.slice(1)];
        if (joinPages(pages).length !== first.total) continue;
      }
      if (!isWanted()) return undefined;
      const rows = joinPages(pages);
      const ids = new Set(rows.map(({id}) => id));
      source.onMissing?.(before.filter(({id}) => !ids.has(id)));
      isWhole = true;
      unseen = Math.max(0, (first.total ?? rows.length) - rows.length);
      show(rows, 'read');
      store();
      return undefined;
    }
  }

  async function loadOnce(asked: Question): Promise<void> {
    let failure: Failure | undefined;
    try {
      failure = await readList(asked);
    } catch (error) {
      console.error(source.failure, error);
      if (question === asked) show(held(), phaseAfterFailure(source.get().phase));
    }
    if (question === asked) source.retries.note(source.failure, failure?.noAnswer, () => load(true));
  }

  async function load(isQuiet = false): Promise<void> {
    const now = source.question();
    if (!now.session) return;
    if (!question || !isSameQuestion(question, now)) {
      question = now;
      run = singleRun(() => loadOnce(now));
      if (waiting > 0) source.setLoading?.(false);
      waiting = 0;
    }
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

  function change(apply: Change<Row>): void {
    changes.push(apply);
    const {rows} = source.get();
    const next = apply(rows);
    if (next === rows) return;
    source.set({rows: next});
    store();
  }

  return {
    load,
    change,

    async remove(id, ask) {
      const key = String(id);
      const asked = source.question();
      const before = source.get().rows;
      removed.add(key);
      removals += 1;
      change(rows => rows.filter(row => String(row.id) !== key));
      const isGone = await ask();
      removals -= 1;
      if (isGone) return true;
      removed.delete(key);
      if (!isSameUser(asked, source.question())) return false;
      change(rows => putBack(rows, before, [key]));
      // It may have been deleted all the same, and only the answer lost.
      source.retries.note(source.failure, true, () => load(true));
      return false;
    },

    refresh(since = Date.now()) {
      if (startedAt < since) void load(true);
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
