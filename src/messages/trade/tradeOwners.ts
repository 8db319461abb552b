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
 * tells whose they are; those that it does not know stay together without a name.
 */
export function recordsByOwner(records: readonly unknown[], message: WithActions, book: Book) {
  const compared = comparedCompanies(message);
  const owners = new Map<string, string>();
  for (const {id, display_name, trade_record} of compared.length > 0 ? book : []) {
    if (compared.includes(id)) trade_record?.forEach(record => owners.set(idOf(record), display_name ?? ''));
  }
  const rowsOf = new Map<string, unknown[]>();
  for (const record of records) {
    const owner = owners.get(idOf(record)) ?? '';
    rowsOf.set(owner, [...(rowsOf.get(owner) ?? []), record]);
  }
  return [...rowsOf].map(([owner, rows]) => ({owner, rows}));
}
