import {clamp} from '@/core/clamp';
import {extractTendataActionsFromMessage} from '@/state/chat/actions/messageActions';
import type {ChatMessage, TendataRole} from '@/state/chat/types';
import {COLUMNS, headerOf, readTables, titleOf} from './tradeTables';
import {recordsByOwner, type Book} from './tradeOwners';

const escape = (text: string) => text.replace(/\s+/g, ' ').replace(/[|*_~`<]/g, '\\$&');

/** Goods that stand one below the other share the row's one line here. */
const lineOf = (cells: string[]) => `| ${cells.map(cell => escape(cell.replace(/\n/g, ', '))).join(' | ')} |`;

function tablesOf(owner: string, records: unknown): string {
  const tables = readTables(records);
  return (['importer', 'exporter'] satisfies TendataRole[])
    .filter(role => tables[role].length > 0)
    .map(role =>
      [
        `${escape(titleOf(role, owner))}\n`,
        lineOf(COLUMNS.map(column => headerOf(column, role))),
        `|${'---|'.repeat(COLUMNS.length)}`,
        ...tables[role].map(row => lineOf(COLUMNS.map(({cell}) => cell(row, role)))),
      ].join('\n'),
    )
    .join('\n\n');
}

/** An answer to be taken elsewhere, in markdown: its customs records stand in it as tables, where they are shown. */
export function textWithTables(
  {message, actions}: Pick<ChatMessage, 'message' | 'actions'>,
  book: Book,
): string {
  const text = message ?? '';
  let [whole, cut] = ['', 0];
  for (const {index, record} of extractTendataActionsFromMessage({actions})) {
    const end = clamp(index, cut, text.length);
    const tables = recordsByOwner(record, {actions}, book).map(({owner, rows}) => tablesOf(owner, rows));
    whole += [text.slice(cut, end), ...tables, ''].join('\n\n');
    cut = end;
  }
  return whole + text.slice(cut);
}
