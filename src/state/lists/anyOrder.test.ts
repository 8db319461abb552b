import type {LoadPhase} from '@/core/loadPhase';
import type {PageAnswer} from './listPages';
import {createListReader, type ListState} from './listReader';

interface Row {
  id: number;
  /** Changes elsewhere, where the row stands. */
  name?: number;
}

const PAGE_SIZE = 5;
/** More of them find rarer cases: LIST_RUNS=20000. */
const RUNS = Number(process.env.LIST_RUNS ?? 1000);

/** The same numbers between 0 and 1 for the same seed. */
function numbersFrom(seed: number) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

const textOf = (rows: readonly Row[]) =>
  rows.map(({id, name = ''}) => `${id}${name && `:${name}`}`).join(' ');
const idsOf = (rows: readonly Row[]) => textOf(rows.map(({id}) => ({id})));

beforeEach(() => jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']}));
afterEach(() => jest.useRealTimers());

/** Changes a list and its filter while pages are on their way, and loses some. Tells what was held wrongly. */
async function findFault(seed: number, isCounted: boolean, isStepwise: boolean): Promise<string | undefined> {
  const random = numbersFrom(seed);
  const below = (limit: number) => Math.floor(random() * limit);
  const happens = (share: number) => random() < share;

  const first = below(45);
  let server = Array.from({length: first}, (_, at) => ({id: first - at}));
  let lastId = first;
  let lastName = 0;
  // They stay where they are. Of one that nobody can read it doesn't show that it has gone as another row came.
  const hasUnreadable = seed % 4 === 0;
  const isReadable = ({id}: Row) => !hasUnreadable || id > first || id % 7 > 0;
  const takeOne = () => {
    const rows = server.filter(isReadable);
    const row = rows[below(rows.length)];
    server = server.filter(other => other !== row);
    return row ? [row] : [];
  };
  function change() {
    const kind = below(isCounted && !hasUnreadable ? 4 : 3);
    const changed = server[below(server.length)];
    if (kind === 2) server = server.map(row => (row === changed ? {...row, name: ++lastName} : row));
    else if (kind === 0) server = [{id: ++lastId}, ...server];
    else if (kind === 1) takeOne();
    else server = [...takeOne(), ...server];
  }

  /** What comes next of each question that is under way. */
  const open: (() => void)[] = [];
  const goOn = () => open.splice(below(open.length), 1)[0]?.();
  async function turn() {
    jest.advanceTimersByTime(1);
    await new Promise(resolve => setImmediate(resolve));
  }
  /** Until nothing is under way any more, nor planned. */
  async function settle() {
    for (await turn(); open.length > 0 || jest.getTimerCount() > 0; await turn()) {
      if (open.length > 0) goOn();
      else jest.runOnlyPendingTimers();
    }
  }
  let filter = '';
  const listed = (wanted: string) => server.filter(({id}) => !wanted || id % 2 > 0);
  let lossShare = seed % 3 === 0 ? 0.1 : 0;

  const state: ListState<Row> = {rows: [], phase: 'unread' satisfies LoadPhase};
  const reader = createListReader<Row>({
    failure: 'Failed:',
    question: () => ({userId: 'a', filter}),
    keyOf: ({id}) => id,
    get: () => state,
    set: next => void Object.assign(state, next),
    isStepwise,
    readPage: (page, wanted) =>
      new Promise<PageAnswer<Row>>(resolve => {
        open.push(() => {
          const from = (page - 1) * (isCounted ? PAGE_SIZE : PAGE_SIZE - 1);
          const all = listed(wanted);
          const rows = all.slice(from, from + PAGE_SIZE);
          const size = isCounted ? {total: all.length} : {hasMore: rows.length === PAGE_SIZE};
          const data = {items: rows.filter(isReadable), sent: rows.length, ...size};
          const answer = happens(lossShare) ? {noAnswer: true} : {data};
          open.push(() => resolve(answer));
        });
      }),
  });
  const remove = (id: number) =>
    reader.remove(id, () => {
      return new Promise(resolve => {
        open.push(() => {
          server = server.filter(row => row.id !== id);
          open.push(() => resolve(true));
        });
      });
    });

  void reader.load(true);
  for (let step = below(60); step > 0; step -= 1) {
    if (happens(0.12)) change();
    else if (happens(0.05)) void reader.load(happens(0.5));
    else if (happens(0.06)) jest.advanceTimersByTime(below(10_000));
    else if (happens(0.03)) {
      filter = filter ? '' : 'odd';
      void reader.load(true);
    } else if (happens(0.1)) void reader.readFurther();
    else if (isCounted && state.rows.length > 0 && happens(0.02))
      void remove(state.rows[below(state.rows.length)]!.id);
    else goOn();
    await turn();
  }
  await settle();

  lossShare = 0;
  void reader.load(false, {goodForMs: 0});
  await settle();
  const wanted = listed(filter).filter(isReadable);
  const afterOne = textOf(state.rows);
  if (afterOne !== textOf(wanted.slice(0, state.rows.length)))
    return `${seed}: ${afterOne} of ${textOf(server)}`;
  for (let page = 0; state.hasMore && page < 40; page += 1) {
    void reader.readFurther();
    await settle();
  }
  const afterAll = idsOf(state.rows);
  return afterAll === idsOf(wanted) ? undefined : `${seed}: in the end ${afterAll} of ${idsOf(server)}`;
}

it.each([
  ['that is counted', true, false],
  ['that is counted and read stepwise', true, true],
  ['that nobody counts', false, true],
])(
  'holds what the server has after one quiet reading, of a list %s',
  async (_kind, isCounted, isStepwise) => {
    const faults: string[] = [];
    for (let seed = 1; seed <= RUNS; seed += 1) {
      const fault = await findFault(seed, isCounted, isStepwise);
      if (fault) faults.push(fault);
    }
    expect(faults).toEqual([]);
  },
  RUNS * 30,
);
