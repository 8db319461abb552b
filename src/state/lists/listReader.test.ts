import type {LoadPhase} from '@/core/loadPhase';
import {getGlobalStorageManager} from '@/core/storage/instances';
import {pause} from '@/core/pause';
import {noteUserAct} from '@/core/userMoves';
import {settle} from '@/testing/testWorkspace';
import type {PageAnswer} from './listPages';
import {createListReader, type ListSource, type ListState} from './listReader';
import {createStoredList, type StoredList} from './storedList';

interface Row {
  id: number;
  name: string;
}

const PAGE_SIZE = 10;
const numbered = (from: number, to: number) =>
  Array.from({length: to - from + 1}, (_, place) => ({id: from + place, name: String(from + place)}));

/** A list of the server that a test changes as it likes, and everything that the screen was given of it. */
function createBench(count: number, list?: StoredList<Row>, more: Partial<ListSource<Row>> = {}) {
  const bench = {
    server: numbered(1, count),
    asked: [] as number[],
    mostAtOnce: 0,
    /** Called before each answer. */
    beforePage: (_page: number): unknown => undefined,
    answer: undefined as PageAnswer<Row> | undefined,
    /** Whether the server fails to give the page. */
    failOnce: (_page: number) => false,
    rows: [] as Row[],
    phase: 'unread' as LoadPhase,
    shown: [] as number[],
    filter: '',
    /** Whether the server tells how many rows there are. */
    isCounted: true,
    userId: 'a' as string | undefined,
    /** What the loader wants to ask again. */
    askAgain: (): unknown => undefined,
  };
  let underWay = 0;
  const loader = createListReader<Row>({
    failure: 'Failed:',
    async readPage(page) {
      bench.asked.push(page);
      bench.mostAtOnce = Math.max(bench.mostAtOnce, ++underWay);
      await new Promise(resolve => setImmediate(resolve));
      underWay -= 1;
      await bench.beforePage(page);
      const from = (page - 1) * (bench.isCounted ? PAGE_SIZE : PAGE_SIZE - 1);
      const data = bench.server.slice(from, from + PAGE_SIZE).map(row => ({...row}));
      const size = bench.isCounted ? {total: bench.server.length} : {hasMore: data.length === PAGE_SIZE};
      if (bench.failOnce(page)) return {noAnswer: true};
      return bench.answer ?? {data: {items: data, ...size}};
    },
    keyOf: ({id}) => id,
    retries: {
      note: (_subject, noAnswer, askAgain) => void (noAnswer && Object.assign(bench, {askAgain})),
    },
    question: () => (bench.userId ? {userId: bench.userId, filter: bench.filter} : undefined),
    stored: list && {list, filter: ''},
    get: () => ({rows: bench.rows, phase: bench.phase}),
    set(changes) {
      if (changes.rows !== bench.rows) bench.shown.push(changes.rows.length);
      Object.assign(bench, changes);
    },
    ...more,
  });
  const ids = () => bench.rows.map(({id}) => id);
  return Object.assign(bench, {loader, ids, serverIds: () => bench.server.map(({id}) => id)});
}

it('shows the first page at once and reads the rest side by side, four at most', async () => {
  const bench = createBench(200);
  await bench.loader.load();
  expect(bench.ids()).toEqual(bench.serverIds());
  expect(bench.asked).toHaveLength(20);
  expect(bench.mostAtOnce).toBe(4);
  expect(bench.shown[0]).toBe(PAGE_SIZE);
  expect(bench.phase).toBe('read');
});

describe('a list that is held', () => {
  const changes: [string, requests: number, change: (rows: Row[]) => Row[]][] = [
    ['has not changed', 1, rows => rows],
    ['has a new row', 1, rows => [{id: 99, name: 'new'}, ...rows]],
    ['has a renamed row near its top', 1, rows => rows.with(3, {id: 4, name: 'renamed'})],
    ['lost a row near its top', 1, rows => rows.filter(({id}) => id !== 4)],
    ['has a row moved up from its end', 1, rows => [rows[58]!, ...rows.filter(({id}) => id !== 59)]],
    ['lost a row at its end', 6, rows => rows.filter(({id}) => id !== 55)],
    ['is another one', 6, () => numbered(200, 260)],
  ];
  it.each(changes)('that %s costs %i requests', async (_change, requests, change) => {
    const bench = createBench(60);
    await bench.loader.load();
    bench.asked = [];
    const before = bench.rows;
    bench.server = change(bench.server);
    await bench.loader.load();
    expect(bench.rows).toEqual(bench.server);
    expect(bench.asked.length).toBeLessThanOrEqual(requests + (requests > 1 ? 1 : 0));
    // What has not changed is the same object, and so is drawn no second time.
    const same = bench.rows.filter(row => before.includes(row)).length;
    expect(same).toBeGreaterThanOrEqual(change === changes.at(-1)![2] ? 0 : 58);
    if (change === changes[0]![2]) expect(bench.rows).toBe(before);
  });
});

describe('rows that changed elsewhere behind the first page', () => {
  const rename = (bench: ReturnType<typeof createBench>, name: string) =>
    (bench.server = bench.server.map(row => (row.id > 30 && row.id % 9 === 0 ? {...row, name} : row)));
  async function pass(ms: number) {
    for (let left = ms; left > 0; left -= 100) {
      jest.advanceTimersByTime(100);
      await settle();
    }
  }
  beforeEach(() => jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']}));
  afterEach(() => {
    // The next one finds a user who rests.
    jest.setSystemTime(0);
    noteUserAct();
    jest.useRealTimers();
  });

  it('are learnt after each wish to see the list, a page at a time and while the user rests', async () => {
    const bench = createBench(60);
    await bench.loader.load();
    await pass(10_000);
    const before = bench.rows;
    for (const name of ['once', 'twice']) {
      Object.assign(bench, {asked: [], mostAtOnce: 0});
      rename(bench, name);
      noteUserAct();
      await bench.loader.load();
      expect(bench.asked).toEqual([1]);
      await pass(900);
      expect(bench.asked).toEqual([1]);
      await pass(6000);
      expect(bench.rows).toEqual(bench.server);
      expect([bench.asked, bench.mostAtOnce]).toEqual([[1, 2, 3, 4, 5, 6], 1]);
    }
    expect(bench.rows.filter(row => before.includes(row))).toHaveLength(57);
  });

  it('are learnt four pages at a time by whoever waits for them, though he scrolls and one page fails once', async () => {
    const bench = createBench(600, undefined, {isAwaited: () => true});
    await bench.loader.load();
    jest.advanceTimersByTime(70_000);
    rename(bench, 'new');
    bench.beforePage = () => pause(300);
    let failures = 0;
    bench.failOnce = page => page === 30 && failures++ === 0;
    void bench.loader.load();
    for (let ms = 0; ms < 6000; ms += 500) {
      noteUserAct();
      await pass(500);
    }
    expect((bench as Partial<ListState<Row>>).changesPhase).toBe('read');
    expect(bench.rows).toEqual(bench.server);
  });

  it('cost one more reading however often the list is asked for', async () => {
    const bench = createBench(60);
    await bench.loader.load();
    bench.asked = [];
    for (let press = 0; press < 5; press += 1) {
      await pass(100);
      await bench.loader.load();
    }
    rename(bench, 'late');
    await pass(20_000);
    expect(bench.asked.filter(page => page > 1)).toEqual([2, 3, 4, 5, 6]);
    expect(bench.rows).toEqual(bench.server);
  });

  it('are learnt at a return once they are ten minutes old, and not before', async () => {
    const bench = createBench(60);
    await bench.loader.load();
    rename(bench, 'new');
    for (const [laterMs, pages] of [
      [300_000, 1],
      [300_000, 6],
    ] as const) {
      jest.advanceTimersByTime(laterMs);
      bench.asked = [];
      bench.loader.refresh();
      await pass(6000);
      expect(bench.asked).toHaveLength(pages);
    }
    expect(bench.rows).toEqual(bench.server);
  });

  it('are no longer looked for once another user has come', async () => {
    const bench = createBench(60);
    await bench.loader.load();
    await pass(10_000);
    rename(bench, 'of the former user');
    bench.asked = [];
    bench.beforePage = page => void (page === 4 && (bench.userId = 'b'));
    await bench.loader.load();
    await pass(10_000);
    expect(bench.asked).toEqual([1, 2, 3, 4]);
    expect(bench.rows[35]).toEqual({id: 36, name: '36'});
    bench.server = numbered(201, 230);
    await bench.loader.load();
    expect(bench.rows).toEqual(bench.server);
  });

  it('are asked for no more once a page was refused, until somebody wants to see the list', async () => {
    const bench = createBench(60);
    await bench.loader.load();
    await pass(10_000);
    rename(bench, 'new');
    bench.beforePage = page => void (bench.answer = page === 4 ? {error: 'no', noAnswer: false} : undefined);
    bench.asked = [];
    const known = () => (bench as Partial<ListState<Row>>).changesPhase;
    expect(known()).toBe('read');
    jest.advanceTimersByTime(60_000);
    await bench.loader.load();
    expect(known()).toBe('unread');
    await pass(60_000);
    expect(bench.asked).toEqual([1, 2, 3, 4]);
    expect(known()).toBe('failed');
    bench.beforePage = () => (bench.answer = undefined);
    const reading = bench.loader.load();
    expect(known()).toBe('unread');
    await reading;
    await pass(10_000);
    expect(bench.rows).toEqual(bench.server);
    expect(known()).toBe('read');
  });
});

it.each<[string, (rows: Row[]) => Row[]]>([
  ['moves up', rows => [rows[44]!, ...rows.filter(({id}) => id !== 45)]],
  ['is deleted', rows => rows.filter(({id}) => id !== 3)],
  ['is deleted further down', rows => rows.filter(({id}) => id !== 15)],
  ['is added', rows => [{id: 99, name: 'new'}, ...rows]],
])('loses and doubles nothing when a row %s while pages are read', async (_event, change) => {
  for (const moment of [2, 3, 5]) {
    const bench = createBench(60);
    bench.beforePage = page => {
      if (page !== moment) return;
      bench.beforePage = () => {};
      bench.server = change(bench.server);
    };
    await bench.loader.load();
    expect(bench.ids()).toEqual(bench.serverIds());
  }
});

it('ends with the last row, however many the server puts on a page', async () => {
  const bench = createBench(100, undefined, {
    readPage: async page => ({data: {items: numbered(page * 4 - 3, Math.min(page * 4, 35)), total: 35}}),
  });
  await bench.loader.load();
  expect(bench.ids()).toEqual(numbered(1, 35).map(({id}) => id));
});

it('asks no further when a page brings nothing new, however many rows the server counts', async () => {
  const asked: number[] = [];
  const bench = createBench(0, undefined, {
    readPage: async page => ({data: {items: numbered(1, asked.push(page) && 10), total: 5000}}),
  });
  await bench.loader.load();
  expect(bench.ids()).toEqual(numbered(1, 10).map(({id}) => id));
  expect(asked.length).toBeLessThanOrEqual(15);
});

it('reads on past a page of which it can show no row', async () => {
  const bench = createBench(0, undefined, {
    readPage: async page => ({
      data: {items: page === 2 ? numbered(1, 5) : [], sent: page === 2 ? 5 : 10, total: 15},
    }),
  });
  await bench.loader.load();
  expect(bench.ids()).toEqual([1, 2, 3, 4, 5]);
});

it('has one list of a store not call off what another one asks again', async () => {
  const subjects = new Set<unknown>();
  const retries = {note: (subject: unknown) => void subjects.add(subject)};
  for (const bench of [createBench(5, undefined, {retries}), createBench(5, undefined, {retries})]) {
    bench.answer = {noAnswer: true};
    await bench.loader.load();
  }
  expect(subjects.size).toBe(2);
});

describe('a list that is read as far as somebody looks', () => {
  async function openTo(count: number, isCounted = true) {
    const bench = createBench(60, undefined, {isStepwise: true});
    bench.isCounted = isCounted;
    await bench.loader.load();
    while (bench.rows.length < count) await bench.loader.readFurther();
    bench.asked = [];
    return bench;
  }

  it('costs a request a page', async () => {
    const bench = await openTo(10);
    await bench.loader.readFurther();
    await bench.loader.load();
    await bench.loader.readFurther();
    expect(bench.asked).toEqual([2, 1, 3]);
    expect(bench.ids()).toEqual(bench.serverIds().slice(0, 30));
  });

  it.each<[string, (rows: Row[]) => Row[]]>([
    ['5 rows come', rows => [...numbered(101, 105), ...rows]],
    ['more rows come than a page holds', rows => [...numbered(101, 125), ...rows]],
    ['rows above go', rows => rows.filter(({id}) => id % 7 > 0)],
  ])('holds every row at its end though %s meanwhile', async (_case, change) => {
    for (const isCounted of [true, false]) {
      const bench = await openTo(40, isCounted);
      bench.server = change(bench.server);
      for (let page = 0; page < 12; page++) {
        await bench.loader.readFurther();
        await settle();
      }
      expect(bench.ids()).toEqual(bench.serverIds());
    }
  });

  it('tells its store of the end, though that gives only rows and phase back', async () => {
    const bench = await openTo(55, false);
    expect(bench).toMatchObject({hasMore: true});
    bench.server.length = 55;
    await bench.loader.readFurther();
    expect(bench).toMatchObject({hasMore: false});
    bench.loader.change(rows => rows.slice(1));
    expect(bench).toMatchObject({hasMore: false});
  });

  it('says that further rows did not come, and reads them at the next try', async () => {
    const bench = await openTo(10);
    bench.answer = {noAnswer: true};
    expect(await bench.loader.readFurther()).toBe(false);
    bench.answer = undefined;
    await bench.askAgain();
    expect(bench.rows).toHaveLength(20);
  });

  it('reads further again for a user who signed out before the last rows came', async () => {
    const bench = await openTo(10);
    bench.beforePage = () => void (bench.userId = undefined);
    await bench.loader.readFurther();
    bench.beforePage = () => {};
    bench.userId = 'a';
    await bench.loader.load();
    await bench.loader.readFurther();
    expect(bench.rows).toHaveLength(20);
  });

  it('closes a gap that keeps it from going on', async () => {
    const bench = await openTo(30, false);
    bench.loader.change(rows => rows.filter(({id}) => id !== 15));
    await bench.loader.readFurther();
    await settle();
    await bench.loader.readFurther();
    expect(bench.ids()).toEqual(bench.serverIds().slice(0, 46));
  });

  it('tells of a server that gives the same page again and again', async () => {
    const bench = await openTo(10, false);
    bench.server = bench.server.flatMap(() => bench.server.slice(0, 10));
    expect(await bench.loader.readFurther()).toBe(false);
  });

  it.each([
    ['at its end', 41],
    ['before its end', 60],
  ])('asks no more by itself once a page was refused %s', async (_case, count) => {
    for (const isCounted of [true, false]) {
      const bench = createBench(count, undefined, {isStepwise: true});
      bench.isCounted = isCounted;
      await bench.loader.load();
      while (bench.rows.length < 40) await bench.loader.readFurther();
      bench.server.splice(3, 1);
      bench.beforePage = page =>
        void (bench.answer = page === 2 ? {error: 'no', noAnswer: false} : undefined);
      bench.asked = [];
      // As a screen does that shows the end: it asks whenever there may be more, unless it was told that this fails.
      let [look, failed] = ['', false];
      for (let turn = 0; turn < 40; turn += 1) {
        const {hasMore, further} = bench as Partial<ListState<Row>>;
        const now = `${bench.rows.length} ${hasMore}`;
        if (hasMore && further !== 'coming' && (!failed || now !== look))
          void bench.loader.readFurther().then(isThere => (failed = !isThere));
        look = now;
        await settle();
      }
      expect(bench.asked.length).toBeLessThan(15);
    }
  });

  it('shows the next rows before it looks for what a deletion elsewhere has moved', async () => {
    const bench = await openTo(50, false);
    bench.server.splice(3, 1);
    let hasNext = false;
    bench.beforePage = page => void (hasNext ||= page === 1 && bench.ids().includes(60));
    await bench.loader.readFurther();
    await settle();
    expect(hasNext).toBe(true);
    expect(bench.ids()).toEqual(bench.serverIds());
  });
});

it('keeps what was changed here while it was read', async () => {
  const bench = createBench(60);
  await bench.loader.load();
  bench.server = numbered(1, 40);
  const loading = bench.loader.load();
  bench.loader.change(rows => rows.map(row => (row.id === 2 ? {...row, name: 'renamed'} : row)));
  await loading;
  expect(bench.rows[1]?.name).toBe('renamed');
  expect(bench.rows).toHaveLength(40);
});

it('hides a row that is being deleted, and puts it back where it stood when that is refused', async () => {
  const bench = createBench(25);
  await bench.loader.load();
  const answer = Promise.withResolvers<boolean>();
  const removal = bench.loader.remove('4', () => answer.promise);
  bench.asked = [];
  await bench.loader.load();
  expect(bench.ids().slice(0, 5)).toEqual([1, 2, 3, 5, 6]);
  expect(bench.asked).toEqual([1]);
  answer.resolve(false);
  await removal;
  expect(bench.ids()).toEqual(bench.serverIds());
});

it('takes away a row that was deleted, though the answer was lost', async () => {
  const bench = createBench(25);
  await bench.loader.load();
  await bench.loader.remove(4, async () => {
    bench.server = bench.server.filter(({id}) => id !== 4);
    return false;
  });
  expect(bench.ids()).toContain(4);
  await bench.askAgain();
  expect(bench.ids()).toEqual(bench.serverIds());
});

it('shows a row again whose deletion was refused after a sign-out', async () => {
  const bench = createBench(5);
  await bench.loader.load();
  const answer = Promise.withResolvers<boolean>();
  const removal = bench.loader.remove(4, () => answer.promise);
  bench.userId = undefined;
  answer.resolve(false);
  await removal;
  bench.userId = 'a';
  await bench.loader.load();
  expect(bench.ids()).toEqual(bench.serverIds());
});

it('says that it failed only while it holds nothing', async () => {
  const bench = createBench(25);
  bench.answer = {error: 'no'};
  await bench.loader.load();
  expect([bench.phase, bench.rows]).toEqual(['failed', []]);
  bench.answer = undefined;
  await bench.loader.load();
  bench.answer = {noAnswer: true};
  await bench.loader.load();
  expect([bench.phase, bench.rows.length]).toEqual(['read', 25]);
  bench.filter = 'other';
  await bench.loader.load();
  expect([bench.phase, bench.rows]).toEqual(['failed', []]);
});

it('finds a row as soon as its page has come', async () => {
  const bench = createBench(100);
  await bench.loader.load();
  bench.server = [{id: 999, name: 'report'}, ...numbered(101, 200)];
  bench.asked = [];
  expect(await bench.loader.find(({name}) => name === 'report')).toMatchObject({id: 999});
  expect(bench.asked[0]).toBe(1);
  expect(bench.asked.length).toBeLessThanOrEqual(5);
  await settle();
  expect(await bench.loader.find(({name}) => name === 'nothing')).toBeUndefined();
});

describe('a start', () => {
  const nextRun = () => createStoredList<Row>('rows', row => row as Row);
  const written = () => new Promise(resolve => setTimeout(resolve, 2100));

  it('shows what the device holds, and asks for one page when nothing is new', async () => {
    const before = createBench(400, nextRun());
    await before.loader.load();
    await written();
    const write = jest.spyOn(getGlobalStorageManager(), 'set');
    before.loader.change(rows => [{id: 401, name: 'new'}, ...rows]);
    await written();
    // The row's own entry and the order.
    expect(write).toHaveBeenCalledTimes(2);

    const bench = createBench(400, nextRun());
    bench.server.unshift({id: 401, name: 'new'});
    const loading = bench.loader.load();
    bench.beforePage = () => bench.shown.push(-1);
    await loading;
    expect(bench.shown).toEqual([401, -1]);
    expect(bench.asked).toEqual([1]);
    expect(bench.rows).toEqual(bench.server);
  });

  it('reads all of a list that the device has lost a part of', async () => {
    await getGlobalStorageManager().remove('rows_1', {namespace: 'cache'});
    const bench = createBench(401, nextRun());
    await bench.loader.load();
    expect(bench.rows).toEqual(bench.server);
  });
});
