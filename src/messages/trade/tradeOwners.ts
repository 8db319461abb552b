import type {ProspectCompany} from '@/api/prospects';
import {isRecord} from '@/core/readers';
import {extractCompanyBasicActionsFromMessage, type WithActions} from '@/state/chat/actions/messageActions';

export type Book = readonly Pick<ProspectCompany, 'id' | 'display_name' | 'trade_record'>[];

/** The companies that an answer compares, by their cards. The records of one alone need no name. */
export function comparedCompanies(message: WithActions): number[] {
  const ids = extractCompanyBasicActionsFromMessage(message).map(({companyBasic}) => companyBasic.id);
  return ids.length > 1 ? ids : [];
}

const idOf = (record: unknown) => (isRecord(record) ? String(record.id ?? '').trim() : '');

/**
 * An answer's customs records, each compared company's apart. They name no company themselves, so the customer book
 * tells whose they are. Those that it does not know, or that two of the companies have, stay together without a name.
 */
export function recordsByOwner(records: readonly unknown[], message: WithActions, book: Book) {
  const compared = comparedCompanies(message);
  const owners = new Map<string, string>();
  for (const {id, display_name, trade_record} of book) {
    if (!compared.includes(id)) continue;
    const name = display_name ?? '';
    for (const recordId of (trade_record ?? []).map(idOf)) {
      const isItsOwn = recordId !== '' && (owners.get(recordId) ?? name) === name;
      owners.set(recordId, isItsOwn ? name : '');
    }
  }
  const rowsOf = new Map<string, unknown[]>();
  for (const record of records) {
    const owner = owners.get(idOf(record)) ?? '';
    const rows = rowsOf.get(owner);
    if (rows) rows.push(record);
    else rowsOf.set(owner, [record]);
  }
  return [...rowsOf].map(([owner, rows]) => ({owner, rows}));
}
