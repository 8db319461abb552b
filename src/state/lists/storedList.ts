import {aNumber, aText, listOf, needed, orElse, recordOf, rowsOf, type Reader} from '@/core/readers';
import {hasSameRows} from '@/core/sameValue';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {whenIdle} from '@/core/whenIdle';

/** Rows with neighbouring ids share an entry, so that a new row or another order rewrites little. */
const IDS_PER_ENTRY = 250;
const SAVE_LATEST_MS = 2000;
const STORED: StorageOptions = {namespace: 'cache', type: 'local'};

/** A list as the device holds it. */
interface StoredRows<Row> {
  rows: Row[];
  /** What the server counted and did not send in a readable form. Absent while it may have other rows. */
  unseen?: number;
  /** When the server last told of all of them. */
  comparedAt?: number;
}

interface Head extends Omit<StoredRows<never>, 'rows'> {
  userId: string;
  ids: number[];
}

const readHead = recordOf<Head>({
  userId: needed(aText),
  ids: orElse(listOf(aNumber), []),
  unseen: aNumber,
  comparedAt: aNumber,
});

const entryOf = (id: number) => Math.floor(id / IDS_PER_ENTRY);

export interface StoredList<Row> {
  read(userId: string): Promise<StoredRows<Row> | undefined>;
  save(userId: string, list: StoredRows<Row>): void;
}

/** Keeps a long list on the device, so that a start shows it at once and only has to compare it. */
export function createStoredList<Row extends {id: number}>(
  name: string,
  readRow: Reader<Row>,
): StoredList<Row> {
  let next: (StoredRows<Row> & {userId: string}) | undefined;
  let written = new Map<number, Row[]>();
  let lastWrite: Promise<void> = Promise.resolve();
  const entryKey = (entry: number) => `${name}_${entry}`;

  async function write({userId, rows, ...more}: StoredRows<Row> & {userId: string}): Promise<void> {
    const storage = getGlobalStorageManager();
    const entries = new Map<number, Row[]>();
    for (const row of [...rows].sort((one, other) => one.id - other.id)) {
      const entry = entries.get(entryOf(row.id));
      if (entry) entry.push(row);
      else entries.set(entryOf(row.id), [row]);
    }
    for (const [entry, own] of entries) {
      const before = written.get(entry);
      if (!before || !hasSameRows(own, before)) await storage.set(entryKey(entry), own, STORED);
    }
    for (const entry of written.keys())
      if (!entries.has(entry)) await storage.remove(entryKey(entry), STORED);
    written = entries;
    await storage.set(name, {userId, ids: rows.map(({id}) => id), ...more} satisfies Head, STORED);
  }

  return {
    async read(userId) {
      try {
        const storage = getGlobalStorageManager();
        const head = readHead(await storage.get(name, STORED));
        if (head?.userId !== userId) return undefined;
        const entries = [...new Set(head.ids.map(entryOf))];
        const found = await Promise.all(
          entries.map(async entry => rowsOf(readRow, await storage.get(entryKey(entry), STORED))),
        );
        written = new Map(entries.map((entry, place) => [entry, found[place]!]));
        const byId = new Map(found.flat().map(row => [row.id, row]));
        const rows = head.ids.map(id => byId.get(id)).filter(row => row !== undefined);
        // A full device may have dropped an entry.
        const unseen = rows.length === head.ids.length ? head.unseen : undefined;
        return {rows, unseen, comparedAt: head.comparedAt};
      } catch (failure) {
        console.error(`Failed to read the stored ${name}:`, failure);
        return undefined;
      }
    },

    save(userId, list) {
      const isPlanned = next !== undefined;
      next = {userId, ...list};
      if (isPlanned) return;
      const writeNext = () => {
        const latest = next;
        next = undefined;
        if (!latest) return;
        lastWrite = lastWrite
          .then(() => write(latest))
          .catch(failure => console.error(`Failed to store the ${name}:`, failure));
      };
      whenIdle(writeNext, SAVE_LATEST_MS, SAVE_LATEST_MS);
    },
  };
}
