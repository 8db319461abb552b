import type {ProspectCompany} from '@/api/prospects';
import {oncePer} from '@/core/oncePer';
import {isRecord} from '@/core/readers';

export type Book = readonly Pick<ProspectCompany, 'display_name' | 'trade_record'>[];

const idOf = (record: unknown) => (isRecord(record) ? String(record.id ?? '').trim() : '');

/** Each record of the book with its company's name; without one where two companies claim it. */
const ownersIn = oncePer((book: Book) => {
  const owners = new Map<string, string>();
  for (const {display_name, trade_record} of book) {
    const name = display_name ?? '';
    for (const id of (trade_record ?? []).map(idOf)) {
      const other = owners.get(id);
      owners.set(id, other === undefined || other === name ? name : '');
    }
  }
  return owners;
});

/** An answer's records, which name no company, apart by whose they are. Unnamed are those that the book does not know. */
export function recordsByOwner(records: readonly unknown[], book: Book): {owner: string; rows: unknown[]}[] {
  const owners = ownersIn(book);
  const rowsOf = new Map<string, unknown[]>();
  for (const record of records) {
    const owner = owners.get(idOf(record)) ?? '';
    const rows = rowsOf.get(owner);
    if (rows) rows.push(record);
    else rowsOf.set(owner, [record]);
  }
  return [...rowsOf].map(([owner, rows]) => ({owner, rows}));
}
